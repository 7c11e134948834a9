import { id, int, type JsonMap, list, numbers, object, text } from '#toolkit/json_reader.ts'

/** A template for videos, as the library lists it; its archive holds the rest. */
export type MvInfo = Readonly<ReturnType<typeof readMvInfo>>

export const readMvInfo = (map: JsonMap) => ({
  id: String(id(map, 'id')),
  name: text(map, 'name'),
  /** The size of the videos that are made from the template. */
  width: 720,
  height: 1280,
  description: text(map, 'description'),
  tags: list(map, 'tags', readTag),
  /** Takes only photos ("mv_normal"), only clips ("mv_video") or both ("mv_mix"). */
  type: text(map, 'materialType') ?? 'mv_mix',
  /** The number of photos and clips in a video. */
  materialCount: int(map, 'materialCount'),
  /** The number of its recent users. */
  recentUsage: int(map, 'recentUsage'),
  features: list(map, 'features', readFeature) ?? [],
  /** A sample film. */
  videoUrl: text(map, 'videoUrl'),
  coverUrl: text(map, 'coverUrl'),
  /** The times at which the user's photos and clips appear, in seconds. */
  timeOfUserPictures: numbers(map, 'timeOfUserPictures') ?? [],
  zip: object(map, 'templateZip', readTemplateZip),
})

const readTemplateZip = (map: JsonMap) => ({
  url: text(map, 'url'),
  /** The hash by which the phone recognises an archive that it already has. */
  hash: text(map, 'hash'),
  ext: text(map, 'ext'),
})

const readTag = (map: JsonMap) => ({
  tag: text(map, 'tag'),
  /** A hexadecimal text. */
  color: text(map, 'color'),
})

const readFeature = (map: JsonMap) => ({ name: text(map, 'name') })
