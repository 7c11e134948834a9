/** Facts about one ad of the user. */

import { type Endpoints, numberField, Refusal, signedIn } from '#sample_server/calls.ts'
import { daysAgo } from '#sample_server/content/dates.ts'
import { videos } from '#sample_server/content/videos.ts'

export const analysisEndpoints: Endpoints = {
  '/rest/creative/statistics/asset/analysis/app/info': (call) => {
    signedIn(call)
    const photoId = numberField(call, 'photoId')
    const video = videos.find(({ id }) => id === photoId)
    if (!video) throw new Refusal(404, '素材不存在')
    return {
      photoId,
      sourceType: video.sourceId === 2 ? '墨匠' : '非墨匠',
      videoUrl: video.videoUrl,
      coverUrl: video.coverUrl,
      duration: video.milliseconds,
      formatId: video.formatId,
      produceType: '自制',
      firstIndustryId: video.advertiser.firstIndustry.id,
      firstIndustryName: video.advertiser.firstIndustry.name,
      secondIndustryId: video.advertiser.secondIndustry.id,
      secondIndustryName: video.advertiser.secondIndustry.name,
      createTime: `${new Date(daysAgo(12)).toISOString().slice(0, 10)} 14:30`,
      width: video.width,
      height: video.height,
    }
  },
}
