/** Videos whose film is being downloaded, and for what purpose. Each has one download at a time. */

import type { VideoInfo } from '#app/model/video_info.ts'
import { playerIdOf } from '#app/service/video_player/film_of.ts'
import { Notifier } from '#toolkit/notifier.ts'

export type Purpose = 'publishing' | 'saving'

export const filmsUnderWay = new Notifier<ReadonlyMap<string, Purpose>>(new Map())

/**
 * Marks the film as downloading. Returns the function that ends that; null if it is marked already.
 */
export function setOut(video: VideoInfo, purpose: Purpose): (() => void) | null {
  const id = playerIdOf(video)
  if (filmsUnderWay.value.has(id)) return null
  filmsUnderWay.value = new Map(filmsUnderWay.value).set(id, purpose)
  return () => {
    const others = new Map(filmsUnderWay.value)
    others.delete(id)
    filmsUnderWay.value = others
  }
}
