/** The editor's service: shows its project, gives stills of it and exports it. */

import { Exporter } from '#host/engine/compositor/exporter.ts'
import { editedFilm, type Film } from '#host/engine/compositor/film.ts'
import { drawFilmStill } from '#host/engine/compositor/film_stills.ts'
import { Preview, type PreviewReports } from '#host/engine/compositor/preview.ts'
import { Proxies } from '#host/engine/compositor/proxies.ts'
import type { OpenScreen } from '#host/engine/compositor/worker_screens.ts'
import { directories } from '#platform/files.ts'
import type { HostLink } from '#platform/host_link.ts'
import { appService, type RpcService, rpcService } from '#platform/rpc.ts'
import type { AE2EffectParam } from '#proto/gen/engine/effects_pb.js'
import { PreviewCallbackChannel } from '#proto/gen/preview_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { VideoEditorChannel } from '#proto/gen/video_editor_pb.js'

/** The app fetches the pictures of colour filters into this folder. */
const filterFolder = `${directories.support}/colour_filters`

/**
 * Calls take effect in the order in which they arrive: each changes the state synchronously, before
 * its first `await`.
 */
export function editorService(link: HostLink, openScreen: OpenScreen): RpcService {
  const exporter = new Exporter(link)
  const reports = previewReports(link)
  let film: Film | null = null
  /** The newest preview. Older ones stand still until they are released. */
  let preview: Preview | null = null
  const previews = new Map<number, Preview>()
  /** The start time of a preview that replaces another one; undefined once it has a film. */
  let firstTime: number | undefined
  const proxies = new Proxies(
    () => Boolean(preview?.isInUse) || exporter.isRunning,
    () => Boolean(preview?.isPlaying) || exporter.isRunning,
    () => preview?.drawAgain(),
  )
  let effects: AE2EffectParam[] = []

  function still(time: number, size?: { width: number; height: number }) {
    if (!film) throw new Error('there is no project')
    return drawFilmStill(film, time, size ?? film.size)
  }

  /** Proxies are made for as long as there is a preview. */
  function prepareProxies() {
    const clips = preview && film ? film.project.trackAssets : []
    proxies.prepare(clips.map(({ assetPath }) => assetPath))
  }

  return rpcService(VideoEditorChannel, {
    async updateVideoProject(project) {
      // Without a preview the project is ignored, and not kept for a later one.
      if (!preview) return
      film = filmOf(project)
      prepareProxies()
      // A film of another shape gets another preview.
      if (!preview.isInShapeOf(film)) return
      const start = firstTime
      firstTime = undefined
      const shown = proxies.standInFor(film)
      // The editor shows the preview from before until this one has a frame.
      if (start !== undefined) await preview.begin(shown, start).catch(console.error)
      else preview.show(shown)
    },
    async createPreview(size) {
      const screen = await openScreen(size)
      firstTime = preview?.time
      preview?.pause().catch(console.error)
      preview = new Preview(screen, reports)
      previews.set(screen.textureId, preview)
      return { texture: BigInt(screen.textureId) }
    },
    play: () => preview?.play(),
    pause: () => preview?.pause(),
    seekTo({ time }) {
      preview?.seek(time).catch(console.error)
    },
    release({ texture }) {
      const released = previews.get(Number(texture))
      previews.delete(Number(texture))
      released?.close()
      if (!released || released !== preview) return
      // If the app releases the newest preview, the one before it takes over again.
      preview = [...previews.values()].at(-1) ?? null
      firstTime = undefined
      if (!preview) film = null
      prepareProxies()
    },
    getTotalTime: () => ({ time: film?.length ?? 0 }),
    async getVideoCover({ time }) {
      const { width = 0, height = 0 } = film?.size ?? {}
      return { cover: await still(time), width, height }
    },
    getVideoThumbnail: async ({ time, ...size }) => ({ image: await still(time, size) }),
    getfilterResourcePath: () => ({ pathMap: { colorFilterPath: filterFolder } }),
    export({ project, sessionId, filmPath }) {
      if (!project) throw new Error('there is no project to export')
      const film = { ...filmOf(project), coverPath: project.coverUrl }
      exporter.start(film, { address: sessionId, filmPath })
    },
    cancelExport: () => exporter.cancel(),
    getAe2Effects: () => ({ params: effects }),
    applyAE2EffectOnMainTrackBySettings(effect) {
      effects = [...effects, effect]
    },
    clearAllAE2EffectOnMainTrack() {
      effects = []
    },
  })
}

function filmOf({ videoEditorProject, resDuration }: VideoProjectWrapper): Film {
  if (!videoEditorProject) throw new Error('the project was not made ready for the engine')
  return editedFilm(videoEditorProject, resDuration)
}

/** The reports of all previews to the app. */
export function previewReports(link: HostLink): PreviewReports {
  const app = appService(PreviewCallbackChannel, link)
  return {
    onTime(time) {
      app.onPlayTimeUpdate({ time }).catch(console.error)
    },
    onStatus(status) {
      app.onPlayStatusChanged({ status }).catch(console.error)
    },
  }
}
