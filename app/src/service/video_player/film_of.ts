import type { VideoInfo } from '#app/model/video_info.ts'
import type { BQVideoPlayerVideoInfo } from '#packages/bq_video_player_ui/index.ts'

/** The id by which players know a video. */
export const playerIdOf = ({ photoId, mvUrl }: VideoInfo) => String(photoId ?? mvUrl ?? '')

export const filmOf = (video: VideoInfo): BQVideoPlayerVideoInfo => ({
  videoId: playerIdOf(video),
  videoUrl: video.mvUrl,
  coverUrl: video.coverUrl,
})
