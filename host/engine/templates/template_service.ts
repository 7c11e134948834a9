/** The service for templates: their slots, a preview with the user's pictures, stills and films. */

import { previewReports } from '#host/engine/compositor/editor_service.ts'
import { Exporter } from '#host/engine/compositor/exporter.ts'
import type { Film } from '#host/engine/compositor/film.ts'
import { drawFilmStill } from '#host/engine/compositor/film_stills.ts'
import { Preview, type PreviewReports } from '#host/engine/compositor/preview.ts'
import type { OpenScreen } from '#host/engine/compositor/worker_screens.ts'
import { templateFilm } from '#host/engine/templates/template_film.ts'
import { templateSlots } from '#host/engine/templates/template_slots.ts'
import type { HostLink } from '#platform/host_link.ts'
import { type RpcService, rpcService } from '#platform/rpc.ts'
import { MvPreviewChannel } from '#proto/gen/template_preview_pb.js'

export function templateService(link: HostLink, openScreen: OpenScreen): RpcService {
  const exporter = new Exporter(link)
  const { onStatus, onTime } = previewReports(link)
  /** The film of the latest project. Its template may still be loading. */
  let film: Promise<Film> | null = null
  let preview: Preview | null = null
  let lastExport = 0
  const reports: PreviewReports = {
    onStatus,
    // Only while it plays: phones may tell no time after a seek.
    onTime: (time) => preview?.isPlaying && onTime(time),
  }

  return rpcService(MvPreviewChannel, {
    parseMvData: ({ resDir }) => templateSlots(resDir),
    async updateVideoProject(project) {
      const sent = templateFilm(project)
      film = sent
      const ready = await sent
      if (film === sent) preview?.show(ready)
    },
    async createPreview(size) {
      const screen = await openScreen(size)
      preview?.close()
      preview = new Preview(screen, reports, true)
      return { texture: BigInt(screen.textureId) }
    },
    play: () => preview?.play(),
    pause: () => preview?.pause(),
    isPlaying: () => ({ value: preview?.isPlaying ?? false }),
    seekTo({ time }) {
      preview?.seek(time).catch(console.error)
    },
    release({ texture }) {
      if (preview?.textureId !== Number(texture)) return
      preview.close()
      preview = null
    },
    async getVideoThumbnailList({ timestamps, width, height }) {
      const ready = await film
      if (!ready) throw new Error('there is no project')
      const still = (time: number) => drawFilmStill(ready, time / 1000, { width, height })
      return { image: await Promise.all(timestamps.map(still)) }
    },
    async export({ videoProjectWrapper, sessionId, filmPath }) {
      if (!videoProjectWrapper) throw new Error('there is no project to export')
      lastExport += 1
      const asked = lastExport
      const ready = await templateFilm(videoProjectWrapper)
      if (asked !== lastExport) return
      const film = { ...ready, coverPath: videoProjectWrapper.coverUrl }
      exporter.start(film, { address: sessionId, filmPath })
    },
    cancelExport() {
      lastExport += 1 // also the one whose template is still being read
      exporter.cancel()
    },
    // The app never names a mark, so no film carries one.
    enableCustomWaterMark: () => ({ value: false }),
  })
}
