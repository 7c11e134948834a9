/** Recipes for videos: a preview to look at and an archive to fill with one's own pictures. */

import { ownFile } from '#sample_server/addresses.ts'
import type { VideoFile } from '#sample_server/content/media.ts'
import { steadyCount } from '#sample_server/content/steady.ts'

export interface Template extends VideoFile {
  readonly id: number
  readonly name: string
  readonly industryId: number
  readonly styleId: number
  readonly recentUsage: number
  readonly recipe: Recipe
}

/** What `scripts/sample_media/make_templates.ts` has made. */
interface Recipe {
  readonly archive: string
  readonly materialType: 'mv_normal' | 'mv_video' | 'mv_mix' | 'mv_photo_movie_normal'
  readonly features: readonly string[]
  readonly seconds: number
  /** Seconds at which the user's pictures come, one for each. */
  readonly times: readonly number[]
}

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

const names: readonly {
  readonly industryId: number
  readonly industry: string
  readonly templates: readonly string[]
}[] = [
  {
    industryId: 100,
    industry: '通用模版',
    templates: ['三张图讲重点', '倒计时开场', '一句话海报', '活动预告'],
  },
  {
    industryId: 99,
    industry: '美妆穿搭',
    templates: ['今日妆容', '一周穿搭', '色号对比', '换装卡点'],
  },
  {
    industryId: 98,
    industry: '住房家居',
    templates: ['看房记录', '改造前后', '客厅一角', '新家开箱'],
  },
  {
    industryId: 97,
    industry: '电商',
    templates: ['新品上架', '限时折扣', '买家秀合集', '直播预告'],
  },
  { industryId: 96, industry: '金融', templates: ['三个数字', '常见问题', '客户来信', '一图看懂'] },
  {
    industryId: 95,
    industry: '婚恋交友',
    templates: ['我们的第一天', '周末相遇', '求婚纪念', '自我介绍'],
  },
  {
    industryId: 94,
    industry: 'IT消电',
    templates: ['新机上手', '参数速览', '桌面分享', '功能演示'],
  },
  {
    industryId: 93,
    industry: '出行旅游',
    templates: ['城市漫步', '山海日记', '行程一览', '酒店探访'],
  },
  {
    industryId: 92,
    industry: '游戏',
    templates: ['高光时刻', '新角色登场', '版本更新', '组队招募'],
  },
  {
    industryId: 91,
    industry: '教育培训',
    templates: ['课程介绍', '学员作品', '老师寄语', '开班倒计时'],
  },
  {
    industryId: 90,
    industry: '美食饮品',
    templates: ['今日菜单', '后厨镜头', '一杯的诞生', '排队实拍'],
  },
  {
    industryId: 89,
    industry: '生活服务',
    templates: ['上门前后', '服务流程', '门店环境', '好评墙'],
  },
]

export const templateIndustries = names.map(({ industryId, industry }) => ({
  id: industryId,
  name: industry,
}))

const recipes: readonly Recipe[] = [
  {
    ...{ archive: 'three_photos', materialType: 'mv_normal', features: [] },
    ...{ seconds: 9, times: [1.5, 4.5, 7.5] },
  },
  {
    ...{ archive: 'two_clips', materialType: 'mv_video', features: [] },
    ...{ seconds: 6, times: [1, 4] },
  },
  {
    ...{ archive: 'photo_movie', materialType: 'mv_photo_movie_normal', features: [] },
    ...{ seconds: 13, times: [1, 3, 5, 7, 9] },
  },
  {
    ...{ archive: 'two_roles', materialType: 'mv_normal', features: ['feature_face_replace'] },
    ...{ seconds: 6, times: [1.5, 4.5] },
  },
  {
    ...{ archive: 'photos_with_text', materialType: 'mv_mix', features: ['feature_text'] },
    ...{ seconds: 9, times: [1.5, 4.5, 7.5] },
  },
]
/** Each is shown with goods, with food and with views. */
const themeCount = 3

const styleIds = Object.keys(styles).map(Number)

export const templates: readonly Template[] = recipes.flatMap((_, row) =>
  names.flatMap(({ industryId, templates }, column) => {
    const name = templates[row]
    const recipe = recipes[(row + column) % recipes.length]
    if (!name || !recipe) return []
    const id = 6_000 + row * names.length + column
    const preview = `templates/${recipe.archive}_${1 + (column % themeCount)}-${id}`
    return {
      videoUrl: ownFile(`${preview}.mp4`),
      coverUrl: ownFile(`${preview}.jpg`),
      ...{ width: 540, height: 960, milliseconds: recipe.seconds * 1000 },
      id,
      name,
      industryId,
      styleId: styleIds[id % styleIds.length] ?? 60,
      recentUsage: steadyCount(120, 260_000, id),
      recipe,
    }
  }),
)

export const templateInfo = ({ recipe, ...template }: Template) => ({
  id: template.id,
  name: template.name,
  materialType: recipe.materialType,
  videoUrl: template.videoUrl,
  coverUrl: template.coverUrl,
  textEditable: recipe.features.includes('feature_text') ? 1 : 0,
  description: `放入${recipe.times.length}个素材，马上得到一条${styles[template.styleId]}的视频`,
  tags: [{ id: template.styleId, tag: styles[template.styleId], color: '#007AFF' }],
  templateZip: {
    ext: 'zip',
    url: ownFile(`templates/${recipe.archive}.zip`),
    hash: recipe.archive,
  },
  materialCount: recipe.times.length,
  features: recipe.features.map((name) => ({ name })),
  timeOfUserPictures: recipe.times,
  recentUsage: template.recentUsage,
})
