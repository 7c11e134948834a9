import { useSyncExternalStore } from 'react'
import type { BQVideoPlayerValue } from '#packages/bq_video_player/index.ts'
import type { VideoPlayerDelegate } from '#packages/bq_video_player_ui/src/video_player_delegate.ts'

/** Renders the view only when what it picks has changed: a film that plays speaks all the time. */
export function usePlayerValue<T extends string | number | boolean | null>(
  delegate: VideoPlayerDelegate,
  pick: (value: BQVideoPlayerValue) => T,
): T {
  return useSyncExternalStore(delegate.value.listen, () => pick(delegate.value.value))
}
