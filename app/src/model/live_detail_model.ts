import { readLessonIntro } from '#app/model/lesson_intro.ts'
import { id, int, type JsonMap, list, object, text, texts } from '#toolkit/json_reader.ts'

/** A live lesson: what it is about, what was recorded of it, and when it is on. */
export type LiveDetailModel = Readonly<ReturnType<typeof readLiveDetailModel>>

export const readLiveDetailModel = (map: JsonMap) => ({
  lessonIntro: object(map, 'lessonIntro', readLessonIntro),
  lessonContent: object(map, 'lessonContent', readLessonContent),
  lessonLiveInfo: object(map, 'lessonLiveInfo', readLessonLiveInfo),
})

const readLessonContent = (map: JsonMap) => ({
  contentList: list(map, 'contentList', readContentListItem),
})

const readContentListItem = (map: JsonMap) => ({
  videoUrl: text(map, 'videoUrl'),
  name: text(map, 'name'),
  /** The id of the recording in the live room. */
  liveId: text(map, 'liveId'),
  /** Where the recording can be played directly. */
  backAddress: text(map, 'backAddress'),
  videoDuration: int(map, 'videoDuration'),
  pptImages: texts(map, 'pptImages'),
})

const readLessonLiveInfo = (map: JsonMap) => ({
  bannerUrl: text(map, 'bannerUrl'),
  /** Milliseconds since 1970, like the end. */
  beginTime: int(map, 'beginTime'),
  endTime: int(map, 'endTime'),
  /** 1 when it may be played; otherwise the tips say why not. */
  playStatus: int(map, 'playStatus'),
  playTips: text(map, 'playTips'),
  /** 1 announced, 2 going on, 3 over. */
  liveStatus: int(map, 'liveStatus'),
  /** The teacher, in whose live room it takes place. */
  authorId: id(map, 'authorId'),
})
