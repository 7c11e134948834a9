/** Draws the thumbnails of the album, and checks what is picked there. */

import { checkAhead } from '#host/engine/media/check_ahead.ts'
import { type PicturesService, picturesChannel } from '#host/engine/media/pictures_contract.ts'
import { drawStill } from '#host/engine/media/stills.ts'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'

/**
 * Entries are objects and not bare paths, since one file may be drawn several times at once: each
 * drawing removes only its own entry, and `giveUp` aborts all that share the path.
 */
const drawing = new Set<{ readonly path: string; readonly job: AbortController }>()

const service: PicturesService = {
  async picture(path, width, height) {
    const entry = { path, job: new AbortController() }
    drawing.add(entry)
    try {
      // Without `await` the `finally` would run at once, and `giveUp` would no longer find the
      // drawing.
      return await drawStill({ path, seconds: 0, width, height, fit: 'whole' }, entry.job.signal)
    } finally {
      drawing.delete(entry)
    }
  },
  async giveUp(path) {
    for (const entry of drawing) if (entry.path === path) entry.job.abort()
  },
  checkAhead,
}

export function servePictures(link: HostLink): void {
  serveHostService(picturesChannel, link, service)
}
