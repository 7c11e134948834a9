/** The ads that the app shows as inspiration, with the figures they are sorted and filtered by. */

import { ownFile } from '#sample_server/addresses.ts'
import { type Advertiser, advertisers } from '#sample_server/content/industries.ts'
import { type VideoFile, videoFile } from '#sample_server/content/media.ts'
import { steadyCount, steadyNumber, steadyPercent } from '#sample_server/content/steady.ts'
import { idOf } from '#sample_server/ids.ts'

export interface Video extends VideoFile {
  readonly id: number
  readonly caption: string
  readonly advertiser: Advertiser
  /** 1 for films of anybody, 2 for films of the studio's own makers. */
  readonly sourceId: number
  /** 1 for wide films, 2 for tall ones. */
  readonly formatId: number
  readonly plays: number
  readonly likes: number
  readonly comments: number
  readonly spending: number
  readonly coverClickRate: number
  readonly exposureActionRate: number
  readonly conversionRate: number
  readonly completionRate: number
}

/**
 * With these plays, films with the same clip stand far from each other in the rankings, and upright
 * ones at the top.
 */
const mixedRankings = 989

export const videos: readonly Video[] = [0, 1].flatMap((film) =>
  advertisers.map((advertiser) => {
    const id = 5_230_000_000 + advertiser.secondIndustry.id * 10 + film
    const file = videoFile(id, advertiser.cover, film === 0 ? 'first' : 'second')
    const plays = steadyCount(8_000, 3_000_000, id, mixedRankings)
    return {
      ...file,
      id,
      caption: advertiser.films[film] ?? advertiser.brand,
      advertiser,
      sourceId: steadyNumber(1, 2, id, 2),
      formatId: file.width > file.height ? 1 : 2,
      plays,
      likes: Math.round((plays * steadyNumber(120, 880, id, 3)) / 10_000),
      comments: Math.round((plays * steadyNumber(5, 160, id, 4)) / 10_000),
      spending: steadyCount(500, 400_000, id, 5),
      coverClickRate: steadyPercent(1, 18, id, 6),
      exposureActionRate: steadyPercent(0.5, 9, id, 7),
      conversionRate: steadyPercent(0.3, 6, id, 8),
      completionRate: steadyPercent(12, 74, id, 9),
    }
  }),
)

/** A video as the app reads it. */
export const videoInfo = (video: Video) => ({
  photoId: idOf(video.id),
  caption: video.caption,
  nickName: video.advertiser.brand,
  headUrls: [{ cdn: 'static.plumo.example', url: portraitOf(video.advertiser.secondIndustry.id) }],
  ...videoAddresses(video),
  width: video.width,
  height: video.height,
  videoDuration: video.milliseconds,
  playingTimes: video.plays,
  likeTimes: video.likes,
  commentTimes: video.comments,
  photoIdRequestId: `plumo-${idOf(video.id)}`,
  published: true,
  publishBqStatus: 1,
})

export const videoAddresses = ({ videoUrl, coverUrl }: VideoFile) => ({
  mainMvUrls: [{ cdn: 'static.plumo.example', url: videoUrl }],
  coverThumbnailUrls: [{ cdn: 'static.plumo.example', url: coverUrl }],
})

export const portraitOf = (id: number) =>
  ownFile(`portraits/portrait_${steadyNumber(1, 8, id)}.png`)
