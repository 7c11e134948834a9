/** Single frames of films for the time strips of the crop page. */

import { videoThumbnailChannel } from '#host/engine/engine_channels.ts'
import { closeIdleFilms } from '#host/engine/media/film_file.ts'
import { drawStill } from '#host/engine/media/stills.ts'
import { serveBridge } from '#host/serve_bridge.ts'
import type { HostLink } from '#platform/host_link.ts'

interface ThumbnailCall {
  readonly path: string
  /** Milliseconds. */
  readonly time: number
  readonly width: number
  readonly height: number
}

export function serveVideoThumbnails(link: HostLink): void {
  serveBridge(videoThumbnailChannel, link, {
    init() {}, // films are opened when they are asked for
    dispose: () => closeIdleFilms(),
    getThumbnail(value) {
      const { path, time, width, height } = value as ThumbnailCall
      return drawStill({ path, seconds: time / 1000, width, height, fit: 'whole' })
    },
  })
}
