import { int, type JsonMap, text } from '#toolkit/json_reader.ts'

/** The facts about one ad of the user. */
export type AnalyseDetailInfoModel = Readonly<ReturnType<typeof readAnalyseDetailInfoModel>>

export const readAnalyseDetailInfoModel = (map: JsonMap) => ({
  photoId: int(map, 'photoId'),
  sourceType: text(map, 'sourceType'),
  videoUrl: text(map, 'videoUrl'),
  coverUrl: text(map, 'coverUrl'),
  duration: int(map, 'duration'),
  formatId: int(map, 'formatId'),
  produceType: text(map, 'produceType'),
  firstIndustryId: int(map, 'firstIndustryId'),
  firstIndustryName: text(map, 'firstIndustryName'),
  secondIndustryId: int(map, 'secondIndustryId'),
  secondIndustryName: text(map, 'secondIndustryName'),
  /** As the user reads it. */
  createTime: text(map, 'createTime'),
  width: int(map, 'width'),
  height: int(map, 'height'),
})
