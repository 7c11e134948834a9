/**
 * The phone's media engine. What shows, plays and records lives in the page and is loaded when it
 * is first needed; what decodes and encodes lives in a worker, so that the page never waits.
 */

import { picturesChannel } from '#host/engine/media/pictures_contract.ts'
import { serveLate } from '#host/engine/serve_late.ts'
import { lateWorker } from '#host/engine/worker/late_worker.ts'
import { audioPlayerChannel } from '#platform/audio_player.ts'
import { framePlayerChannel } from '#platform/frame_player.ts'
import type { HostLink } from '#platform/host_link.ts'
import { renderLibraryChannel } from '#platform/render_library.ts'
import { appCallsChannel, hostCallsChannel } from '#platform/rpc.ts'
import { videoPlayerChannel } from '#platform/video_player.ts'
import { videoThumbnailChannel } from '#platform/video_thumbnails.ts'
import { recorderChannel } from '#platform/voice_recorder.ts'

const workerChannels = [
  appCallsChannel,
  videoThumbnailChannel,
  picturesChannel,
  renderLibraryChannel,
]

export function serveEngine(link: HostLink): void {
  serveLate(link, videoPlayerChannel, async () => {
    const { serveVideoPlayers } = await import('#host/engine/players/video_players.ts')
    return serveVideoPlayers
  })
  serveLate(link, framePlayerChannel, async () => {
    const { serveFramePlayers } = await import('#host/engine/players/frame_players.ts')
    return serveFramePlayers
  })
  serveLate(link, audioPlayerChannel, async () => {
    const { serveAudioPlayers } = await import('#host/engine/sound/audio_players.ts')
    return serveAudioPlayers
  })
  serveLate(link, recorderChannel, async () => {
    const { serveRecorders } = await import('#host/engine/sound/recorders.ts')
    return serveRecorders
  })

  const worker = lateWorker()
  for (const channel of workerChannels) {
    link.setHandler(channel, (message) => worker.send(channel, message))
  }
  // The worker's reports to the app.
  worker.setHandler(hostCallsChannel, (message) => link.send(hostCallsChannel, message))
}
