/** Recipes for videos: a preview to look at and an archive to fill with one's own pictures. */

import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { ownFile } from '#sample_server/addresses.ts'
import type { VideoFile } from '#sample_server/content/media.ts'
import { steadyCount } from '#sample_server/content/steady.ts'
import { idOf } from '#sample_server/ids.ts'

/**
 * Extends the plain video with what is needed to fill it. `templateFilm` strips these extra fields
 * again, and `templateInfo` turns them into the answer for the app.
 */
export interface Template extends VideoFile {
  readonly id: number
  readonly name: string
  readonly industryId: number
  readonly styleId: number
  readonly recentUsage: number
  /**
   * Both a key of `recipes` and the name of the zip file. Templates of several industries share
   * one archive and differ in preview, name and style.
   */
  readonly archive: string
  readonly recipe: Recipe
}

/** A template as `scripts/sample_media/make_templates.ts` has made it. */
interface Recipe {
  /**
   * Handed on to the app unchanged by `templateInfo`.
   */
  readonly materialType: 'mv_normal' | 'mv_video' | 'mv_mix' | 'mv_photo_movie_normal'
  /**
   * Two of them change what `templateInfo` says: `feature_text` makes the text editable,
   * `feature_face_replace` lowers the number of pictures to 1.
   */
  readonly features: readonly string[]
  /**
   * Length of the whole video, which may go on after the last picture: `photo_movie` has its last
   * one at 9 and ends at 13.
   */
  readonly seconds: number
  /** Seconds at which the user's pictures come, one for each. */
  readonly times: readonly number[]
}

/**
 * Integer keys are enumerated in ascending order whatever the order here, so `styleIds` runs from
 * 53 to 60.
 */
export const styles: Readonly<Record<number, string>> = {
  60: '轻松愉快',
  59: '动感震撼',
  58: '潮流元素',
  57: '清新典雅',
  56: '撞色快切',
  55: '音乐相册',
  54: '剧情反转',
  53: '吸引注意',
}

/** `theme`: what the previews show. 1 is goods, 2 food, 3 views, 4 care. */
const library: readonly {
  readonly industryId: number
  readonly industry: string
  /**
   * Becomes part of the preview's file name, so a preview must exist for each pair of archive and
   * theme that is used below.
   */
  readonly theme: 1 | 2 | 3 | 4
  /**
   * The order counts: the first name lands in the first row of `templates`, the second in the
   * second, and so on. Swapping two names swaps their ids, and with them style and usage.
   */
  readonly names: Partial<Readonly<Record<keyof typeof recipes, string>>>
}[] = [
  {
    industryId: 100,
    industry: '通用模版',
    theme: 1,
    names: {
      three_photos: '新品三连拍',
      two_clips: '开箱实拍',
      photo_movie: '照片电影',
      photos_with_text: '周末大促',
    },
  },
  {
    industryId: 99,
    industry: '美妆穿搭',
    theme: 4,
    names: {
      two_roles: '太空大片',
      photos_with_text: '换季五折',
      three_photos: '第一眼就喜欢',
      two_clips: '到手实测',
    },
  },
  {
    industryId: 98,
    industry: '住房家居',
    theme: 2,
    names: {
      photo_movie: '餐桌一角',
      three_photos: '家居上新',
      two_clips: '好物实拍',
      photos_with_text: '周末家装节',
    },
  },
  {
    industryId: 97,
    industry: '电商',
    theme: 1,
    names: {
      photos_with_text: '全场五折',
      two_clips: '收货实拍',
      three_photos: '新品上市',
      photo_movie: '买家秀相册',
    },
  },
  {
    industryId: 96,
    industry: '金融',
    theme: 3,
    names: {
      three_photos: '新产品发布',
      photo_movie: '客户故事',
      photos_with_text: '周末福利日',
      two_clips: '走访实录',
    },
  },
  {
    industryId: 95,
    industry: '婚恋交友',
    theme: 3,
    names: {
      photo_movie: '我们的旅行',
      two_roles: '一起上太空',
      photos_with_text: '周末去约会',
      three_photos: '一眼心动',
    },
  },
  {
    industryId: 94,
    industry: 'IT消电',
    theme: 1,
    names: {
      two_clips: '新机开箱',
      photos_with_text: '以旧换新',
      three_photos: '新机首发',
      photo_movie: '桌面好物',
    },
  },
  {
    industryId: 93,
    industry: '出行旅游',
    theme: 3,
    names: {
      three_photos: '新线路上市',
      photo_movie: '出发',
      two_clips: '路上实拍',
      photos_with_text: '周末特价游',
    },
  },
  {
    industryId: 92,
    industry: '游戏',
    theme: 2,
    names: {
      two_roles: '变身宇航员',
      photos_with_text: '周末礼包',
      two_clips: '玩家实测',
      three_photos: '新版本上线',
    },
  },
  {
    industryId: 91,
    industry: '教育培训',
    theme: 3,
    names: {
      photos_with_text: '周末体验课',
      two_roles: '小小宇航员',
      photo_movie: '研学日记',
      three_photos: '新课上线',
    },
  },
  {
    industryId: 90,
    industry: '美食饮品',
    theme: 2,
    names: {
      two_clips: '产地实拍',
      three_photos: '当季上市',
      photo_movie: '一颗橙子的旅行',
      photos_with_text: '周末半价',
    },
  },
  {
    industryId: 89,
    industry: '生活服务',
    theme: 4,
    names: {
      photos_with_text: '邻里特惠',
      two_clips: '上门实录',
      three_photos: '新店开业',
      photo_movie: '街坊相册',
    },
  },
]

export const templateIndustries = library.map(({ industryId, industry }) => ({
  id: industryId,
  name: industry,
}))

/**
 * `satisfies` checks each entry against `Recipe` but keeps the exact keys, from which the type of
 * `names` in `library` is derived. A misspelt archive there fails to compile.
 */
const recipes = {
  three_photos: { materialType: 'mv_normal', features: [], seconds: 9, times: [1.5, 4.5, 7.5] },
  two_clips: { materialType: 'mv_video', features: [], seconds: 6, times: [1, 4] },
  photo_movie: {
    materialType: 'mv_photo_movie_normal',
    features: [],
    seconds: 13,
    times: [1, 3, 5, 7, 9],
  },
  two_roles: {
    materialType: 'mv_normal',
    features: ['feature_face_replace'],
    seconds: 6,
    times: [1.5, 4.5],
  },
  photos_with_text: {
    materialType: 'mv_mix',
    features: ['feature_text'],
    seconds: 9,
    times: [1.5, 4.5, 7.5],
  },
} as const satisfies Readonly<Record<string, Recipe>>

const styleIds = Object.keys(styles).map(Number)

/** One of each industry after the other. */
export const templates: readonly Template[] = [0, 1, 2, 3].flatMap((row) =>
  library.flatMap(({ industryId, theme, names }, column) => {
    // Entries keep the order in which the names are written, so the row selects the same position
    // in every industry.
    const [archive, name] = Object.entries(names)[row] ?? []
    // An industry with fewer than four names leaves a gap in the ids and does not shift those of
    // the others.
    if (!archive || !name) return []
    // With 12 industries the rows start at 6000, 6012, 6024 and 6036. Adding an industry moves all
    // ids from the second row on.
    const id = 6_000 + row * library.length + column
    // The id in the address keeps previews apart that show the same archive and theme. The first
    // template gets `templates/three_photos_1-6000`.
    const preview = `templates/${archive}_${theme}-${id}`
    // `Object.entries` widens the keys to string. The cast holds because `names` admits only keys
    // of `recipes`.
    const recipe: Recipe = recipes[archive as keyof typeof recipes]
    // Style and usage follow from the id alone: 6000 % 8 is 0, which gives style 53, and 6012 % 8
    // is 4, which gives style 57.
    return {
      videoUrl: ownFile(`${preview}.mp4`),
      coverUrl: ownFile(`${preview}.jpg`),
      width: 540,
      height: 960,
      milliseconds: recipe.seconds * 1000,
      id,
      name,
      industryId,
      styleId: styleIds[id % styleIds.length] ?? 60,
      recentUsage: steadyCount(120, 260_000, id),
      archive,
      recipe,
    }
  }),
)

/** A video made from one of them. */
export function templateFilm(id: number): VideoFile {
  // With 48 templates, id 5,240,000,001 leaves 33 and so gets template 6033. Consecutive ids get
  // different templates, but ids that are 48 apart share the same film and address.
  const template = templates[id % templates.length]
  if (!template) throw new RangeError(`there is no template for ${id}`)
  // Picked one by one, because callers spread the result into objects of their own, where the
  // template's name or recipe has no place.
  const { videoUrl, coverUrl, width, height, milliseconds } = template
  return { videoUrl, coverUrl, width, height, milliseconds }
}

/** A template with faces takes one photo for all of its pictures. */
const materialCount = ({ features, times }: Recipe) =>
  features.includes('feature_face_replace') ? 1 : times.length

/**
 * By archive, not by template, since many templates share a file. Entries stay until the server
 * ends, so an archive replaced meanwhile keeps its old hash until a restart.
 */
const hashes = new Map<string, string>()

/** Phones keep a template under its hash, and fetch it anew when that has changed. */
function hashOf(archive: string): string {
  const known = hashes.get(archive)
  if (known) return known
  // Relative to this module, so the working directory of the server does not matter. A missing
  // archive makes the read throw, and `templateInfo` with it.
  const file = new URL(`../../assets/sample/templates/${archive}.zip`, import.meta.url)
  const hash = createHash('md5').update(readFileSync(file)).digest('hex')
  hashes.set(archive, hash)
  return hash
}

/**
 * The count of materials and the times may differ: `two_roles` asks for 1 picture but lists 1.5
 * and 4.5, as the same photo comes twice. The first call for an archive reads its file
 * synchronously, later ones take the hash from memory.
 */
export const templateInfo = ({ archive, recipe, ...template }: Template) => ({
  id: idOf(template.id),
  name: template.name,
  materialType: recipe.materialType,
  videoUrl: template.videoUrl,
  coverUrl: template.coverUrl,
  textEditable: recipe.features.includes('feature_text') ? 1 : 0,
  description: `放入${materialCount(recipe)}个素材，马上得到一条${styles[template.styleId]}的视频`,
  tags: [{ id: template.styleId, tag: styles[template.styleId], color: '#007AFF' }],
  templateZip: {
    ext: 'zip',
    url: ownFile(`templates/${archive}.zip`),
    hash: hashOf(archive),
  },
  materialCount: materialCount(recipe),
  features: recipe.features.map((name) => ({ name })),
  timeOfUserPictures: recipe.times,
  recentUsage: template.recentUsage,
})
