import type { VideoInfo } from '#app/model/video_info.ts'
import { findOwnFilmUrl } from '#app/service/video_player/own_film_url.ts'
import type { BQVideoPlayerVideoInfo } from '#packages/bq_video_player_ui/index.ts'

/** The id by which players know a video. */
export const playerIdOf = ({ photoId, mvUrl }: VideoInfo) => String(photoId ?? mvUrl ?? '')

/** In a list each place has a player of its own: the same video may stand twice in a row. */
export const playerIdAt = (place: number, video: VideoInfo) => `${place}:${playerIdOf(video)}`

export const filmOf = (video: VideoInfo, place?: number): BQVideoPlayerVideoInfo => ({
  videoId: place === undefined ? playerIdOf(video) : playerIdAt(place, video),
  streamId: playerIdOf(video),
  videoUrl: video.mvUrl,
  ...(video.sourceType && { findUrl: (failed) => findOwnFilmUrl(video, failed) }),
  coverUrl: video.coverUrl,
})
