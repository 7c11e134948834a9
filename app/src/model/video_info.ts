import { id, idInText, int, type JsonMap, list, text } from '#toolkit/json_reader.ts'

/** Which of its figures a video shows in the full-screen player. */
export type LikeModel = 'nothing' | 'like' | 'comment' | 'hot'

/** A video of a feed, or one of the user's own. */
export type VideoInfo = Readonly<ReturnType<typeof readVideoInfo>> & {
  /** Of own videos alone: made from a template (1), with one click (2) or edited (3). */
  readonly sourceType?: number | null
}

export const readVideoInfo = (map: JsonMap, likeModel: LikeModel = 'nothing') => ({
  photoId: id(map, 'photoId'),
  /** The film itself. */
  mvUrl: firstUrl(map, 'mainMvUrls'),
  coverUrl: firstUrl(map, 'coverThumbnailUrls'),
  width: int(map, 'width'),
  height: int(map, 'height'),
  /** In milliseconds. */
  videoDuration: int(map, 'videoDuration'),
  caption: text(map, 'caption'),
  /** The author's name and picture. */
  nickName: text(map, 'nickName'),
  headUrl: firstUrl(map, 'headUrls'),
  playingTimes: int(map, 'playingTimes'),
  likeTimes: int(map, 'likeTimes'),
  commentTimes: int(map, 'commentTimes'),
  likeModel,
  /** Goes into the event records, so that they can be joined with the server's. */
  photoIdRequestId: text(map, 'photoIdRequestId'),
})

/** A film that the user has made; its id travels as a text. */
export const readOwnVideo = (map: JsonMap): VideoInfo => ({
  ...readVideoInfo({}),
  photoId: idInText(map, 'productId'),
  sourceType: int(map, 'sourceType'),
  nickName: text(map, 'name'),
  coverUrl: text(map, 'coverUrl'),
  mvUrl: text(map, 'videoUrl'),
  width: int(map, 'width'),
  height: int(map, 'height'),
  videoDuration: int(map, 'duration'),
})

/** The first address that there is; the others are mirrors of the same file. */
function firstUrl(map: JsonMap, key: string): string | null {
  return list(map, key, (address) => text(address, 'url'))?.find(Boolean) ?? null
}
