/** Plays a video, given by its address, once. */

import { readVideoInfo } from '#app/model/video_info.ts'
import { NoVideo } from '#app/service/video_player/no_video.tsx'
import { VideoPlayFullScreenItemWrapper } from '#app/service/video_player/video_play_fullscreen_item_wrapper.tsx'
import type { ServerId } from '#toolkit/json_reader.ts'

/**
 * Only videoUrl decides whether there is something to play; the other fields have fallbacks.
 */
interface CommonVideoPlayPageProps {
  videoUrl?: string
  coverUrl?: string
  /** Milliseconds. */
  duration?: number
  width?: number
  height?: number
  photoId?: ServerId
}

export default function CommonVideoPlayPage({
  videoUrl,
  coverUrl,
  duration = 0,
  width = 0,
  height = 0,
  photoId,
}: CommonVideoPlayPageProps) {
  // An empty address counts as none.
  if (!videoUrl) return <NoVideo />
  // The spread comes first, so that the given values replace those read from an empty object. A
  // missing id or cover becomes null, a missing duration or size 0.
  const video = {
    ...readVideoInfo({}),
    photoId: photoId ?? null,
    mvUrl: videoUrl,
    coverUrl: coverUrl ?? null,
    videoDuration: duration,
    width,
    height,
  }
  return <VideoPlayFullScreenItemWrapper video={video} loop={false} />
}
