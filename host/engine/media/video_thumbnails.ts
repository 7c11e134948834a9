/** Thumbnails of videos for the film strips of the crop page. */

import { closeIdleFilms } from '#host/engine/media/film_file.ts'
import { drawStill } from '#host/engine/media/stills.ts'
import { serveBridge } from '#platform/bridge.ts'
import type { HostLink } from '#platform/host_link.ts'
import { videoThumbnailChannel } from '#platform/video_thumbnails.ts'

export function serveVideoThumbnails(link: HostLink): void {
  serveBridge(videoThumbnailChannel, link, {
    init() {}, // films are opened when they are asked for
    dispose: () => closeIdleFilms(),
    async getThumbnail({ path, time, width, height }) {
      const early = (await distanceInFilmStrip(path, time)) / 8000
      return drawStill({ path, seconds: time / 1000, early, width, height, fit: 'whole' })
    },
  })
}

/** Pending timestamps, by video. */
const strips = new Map<string, Set<number>>()

/** The distance to the next thumbnail of the same strip; 0 for a single one. */
async function distanceInFilmStrip(path: string, time: number): Promise<number> {
  const strip = strips.get(path) ?? new Set()
  strips.set(path, strip.add(time))
  await new Promise((resolve) => setTimeout(resolve, 4)) // batching: the others have nearly arrived
  strips.delete(path)
  const distances = [...strip]
    .filter((other) => other !== time)
    .map((other) => Math.abs(other - time))
  return distances.length > 0 ? Math.min(...distances) : 0
}
