import { int, type JsonMap, list, numbers, object, text } from '#toolkit/json_reader.ts'

/** A template for videos, as the library lists it; its archive holds the rest. */
export type MvInfo = Readonly<ReturnType<typeof readMvInfo>>

export const readMvInfo = (map: JsonMap) => ({
  id: String(int(map, 'id')),
  name: text(map, 'name'),
  /** Of the videos that are made from it, like the height. */
  width: 720,
  height: 1280,
  description: text(map, 'description'),
  tags: list(map, 'tags', readTag),
  /** Takes only photos ("mv_normal"), only clips ("mv_video") or both ("mv_mix"). */
  type: text(map, 'materialType') ?? 'mv_mix',
  /** How many photos and clips it takes. */
  materialCount: int(map, 'materialCount'),
  /** How many people have used it lately. */
  recentUsage: int(map, 'recentUsage'),
  features: list(map, 'features', readFeature) ?? [],
  /** Shows what it makes. */
  videoUrl: text(map, 'videoUrl'),
  coverUrl: text(map, 'coverUrl'),
  /** Seconds at which the user's photos and clips come. */
  timeOfUserPictures: numbers(map, 'timeOfUserPictures') ?? [],
  zip: object(map, 'templateZip', readTemplateZip),
})

const readTemplateZip = (map: JsonMap) => ({
  url: text(map, 'url'),
  /** By this the phone knows the archive again. */
  hash: text(map, 'hash'),
  ext: text(map, 'ext'),
})

const readTag = (map: JsonMap) => ({
  tag: text(map, 'tag'),
  /** A hexadecimal text. */
  color: text(map, 'color'),
})

const readFeature = (map: JsonMap) => ({ name: text(map, 'name') })
