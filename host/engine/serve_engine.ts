/**
 * The phone's media engine. Playback, preview and recording live in the page, lazily imported.
 * Decoding, drawing and encoding live in two workers, so that the page's main thread never blocks:
 * one for single files, one for projects.
 */

import { compositorServices } from '#host/engine/engine_channels.ts'
import { picturesChannel } from '#host/engine/media/pictures_contract.ts'
import { serveLazily } from '#host/engine/serve_lazily.ts'
import type { PagePorts } from '#host/engine/worker/compositor_main.ts'
import { lazyWorker } from '#host/engine/worker/lazy_worker.ts'
import { servePageWorkers } from '#host/engine/worker/start_worker.ts'
import { audioPlayerChannel } from '#platform/audio_player.ts'
import { framePlayerChannel } from '#platform/frame_player.ts'
import type { HostLink } from '#platform/host_link.ts'
import { previewCopiesChannel } from '#platform/preview_copies.ts'
import { renderLibraryChannel } from '#platform/render_library.ts'
import { appCallsChannel, hostCallsChannel } from '#platform/rpc.ts'
import { decodeMethodCall } from '#platform/standard_codec.ts'
import { videoPlayerChannel } from '#platform/video_player.ts'
import { videoThumbnailChannel } from '#platform/video_thumbnails.ts'
import { recorderChannel } from '#platform/voice_recorder.ts'

/**
 * The messages on these go to the worker for single files, whatever they ask.
 */
const mediaChannels = [videoThumbnailChannel, picturesChannel, renderLibraryChannel]

/**
 * Calls for the page's own players and recorders go to modules that are imported on demand. All
 * others are passed on as they came to one of the two workers, whose `send` gives the answer.
 */
export function serveEngine(link: HostLink): void {
  serveLazily(link, videoPlayerChannel, async () => {
    const { serveVideoPlayers } = await import('#host/engine/players/video_players.ts')
    return serveVideoPlayers
  })
  serveLazily(link, framePlayerChannel, async () => {
    const { serveFramePlayers } = await import('#host/engine/players/frame_players.ts')
    return serveFramePlayers
  })
  serveLazily(link, audioPlayerChannel, async () => {
    const { serveAudioPlayers } = await import('#host/engine/sound/audio_players.ts')
    return serveAudioPlayers
  })
  serveLazily(link, recorderChannel, async () => {
    const { serveRecorders } = await import('#host/engine/sound/recorders.ts')
    return serveRecorders
  })
  serveLazily(link, previewCopiesChannel, async () => {
    const { servePreviewCopies } = await import('#host/engine/compositor/proxy_folder.ts')
    return servePreviewCopies
  })

  const media = lazyWorker(
    () => new Worker(new URL('./worker/main.ts', import.meta.url), { type: 'module' }),
  )
  // A function like the one above, but this start also connects the worker with the page, so the
  // two cannot get separated.
  const compositor = lazyWorker(startCompositor)
  for (const channel of mediaChannels) {
    link.setHandler(channel, (message) => media.send(channel, message))
  }
  link.setHandler(appCallsChannel, (message) => {
    // The part of the method before the first slash names the service and chooses the worker. The
    // message is decoded only for this choice; the worker gets it whole. A service that is not in
    // `compositorServices` goes to `media`.
    const [service = ''] = message ? decodeMethodCall(message).method.split('/') : []
    const worker = compositorServices.has(service) ? compositor : media
    return worker.send(appCallsChannel, message)
  })
  // Messages from the workers to the app.
  for (const worker of [media, compositor]) {
    // Both workers ask the app on the same channel; what `link.send` returns goes back to the one
    // that asked.
    worker.setHandler(hostCallsChannel, (message) => link.send(hostCallsChannel, message))
  }
}

/**
 * Gives the worker two direct lines to the page, one for screens and one for the page's workers.
 * The page keeps the first port of each.
 */
function startCompositor(): Worker {
  const worker = new Worker(new URL('./worker/compositor_main.ts', import.meta.url), {
    type: 'module',
  })
  const screens = new MessageChannel()
  const workers = new MessageChannel()
  const ports: PagePorts = { screens: screens.port2, workers: workers.port2 }
  // Ports cannot be copied: without the transfer list `postMessage` would throw.
  worker.postMessage(ports, [ports.screens, ports.workers])
  servePageWorkers(workers.port1)
  // The canvases are asked for later: until then their code can come.
  import('#host/engine/compositor/page_screens.ts')
    .then(({ servePageScreens }) => servePageScreens(screens.port1))
    .catch(console.error)
  // Does not wait for the import above. A port holds its messages until it is started, so early
  // requests for screens are not lost; if the import fails, that is logged and the worker runs on.
  return worker
}
