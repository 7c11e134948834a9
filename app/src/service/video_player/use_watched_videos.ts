import { useMemo, useState } from 'react'
import type { VideoInfo } from '#app/model/video_info.ts'
import { playerIdOf } from '#app/service/video_player/film_of.ts'

/**
 * The videos that the player pages through: those that its list held when the player was opened,
 * and after them what the list has brought since. The list itself may be refreshed or sorted anew
 * meanwhile; no video moves to another place for that.
 */
export function useWatchedVideos(
  opened: readonly VideoInfo[],
  items: readonly VideoInfo[],
): readonly VideoInfo[] {
  const [before, setVideos] = useState(opened)
  const videos = useMemo(() => withNew(before, items), [before, items])
  if (videos !== before) setVideos(videos)
  return videos
}

/** Returns the same list if there is nothing new. A video may stand in a list more than once. */
function withNew(videos: readonly VideoInfo[], items: readonly VideoInfo[]): readonly VideoInfo[] {
  const known = new Map<string, number>()
  for (const id of videos.map(playerIdOf)) known.set(id, (known.get(id) ?? 0) + 1)
  const added = items.filter((item) => {
    const id = playerIdOf(item)
    const left = known.get(id) ?? 0
    known.set(id, left - 1)
    return left <= 0
  })
  return added.length > 0 ? [...videos, ...added] : videos
}
