/** The parameters with which records describe an item of a feed. */

import type { Params } from '#app/logger/event_record.ts'

interface Video {
  readonly photoId: unknown
  readonly caption?: unknown
  readonly playingTimes?: unknown
  readonly commentTimes?: unknown
  readonly likeTimes?: unknown
  readonly photoIdRequestId?: unknown
  readonly nickName?: unknown
}

interface Article {
  readonly contentId: unknown
  readonly title?: unknown
  /** The type as the user reads it. */
  readonly caseType?: unknown
}

/** The item, what else is known of the tap or the show, and the item's place in its list. */
export function getParams(item: {
  index?: number | undefined
  model?: Video | Article | undefined
  otherInfo?: Params | undefined
}): Params {
  const { index, model, otherInfo } = item
  return {
    ...(model && describe(model)),
    ...otherInfo,
    ...(index !== undefined && { rank: index, index }),
  }
}

function describe(model: Video | Article): Params {
  if ('contentId' in model) {
    return {
      article_id: model.contentId,
      article_name: model.title,
      article_type: model.caseType,
    }
  }
  return {
    opus_id: model.photoId,
    opus_type: '视频',
    opus_name: model.caption,
    opus_watch_num: model.playingTimes,
    opus_comment_num: model.commentTimes,
    opus_like_num: model.likeTimes,
    request_id: model.photoIdRequestId,
    author_name: model.nickName,
  }
}
