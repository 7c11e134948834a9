/** Records the user's voice: one recording at a time for each of the app's recorders. */

import { type Microphone, openMicrophone } from '#host/engine/sound/microphone.ts'
import { recordVoice } from '#host/engine/sound/voice_recording.ts'
import { reportsToApp, serveBridge } from '#platform/bridge.ts'
import { directories } from '#platform/files.ts'
import type { HostLink } from '#platform/host_link.ts'
import { recorderChannel } from '#platform/voice_recorder.ts'

const success = { result: 'success' }
export function serveRecorders(link: HostLink): void {
  const app = reportsToApp(recorderChannel, link)
  /** The functions that end the running recordings, by recorder. */
  const running = new Map<string, () => void>()
  /** The microphone of each recorder that is ready: no first word waits for it to open. */
  const ready = new Map<string, Microphone>()

  /** The app hears of every end: as a failed "onStart", or as an "onStop". */
  function record(id: string) {
    let release = () => {}
    const released = new Promise<void>((resolve) => {
      release = resolve
    })
    running.set(id, release)

    const path = `${directories.temporary}/voice_${crypto.randomUUID()}.m4a`
    let end: 'onStart' | 'onStop' = 'onStart'
    recordVoice(path, {
      released,
      onStart() {
        app.onStart({ id, ...success })
        end = 'onStop'
      },
      onAmplitude: (amplitude) => app.onAmplitude({ id, ...success, amplitude: String(amplitude) }),
    })
      .finally(() => {
        if (running.get(id) === release) running.delete(id)
      })
      .then(
        (seconds) =>
          app.onStop({ id, ...success, voicePath: path, audioTimeLength: String(seconds) }),
        (error) => app[end]({ id, result: String(error) }),
      )
  }

  function stop({ id }: { readonly id: string }) {
    running.get(id)?.()
    running.delete(id)
  }

  serveBridge(recorderChannel, link, {
    async init({ id }) {
      const microphone = openMicrophone()
      ready.get(id)?.release()
      ready.set(id, microphone)
      const outcome = await microphone.track.then(
        () => success,
        (error) => ({ result: String(error) }),
      )
      app.onInit({ id, ...outcome })
    },
    start({ id }) {
      if (!running.has(id)) record(id)
    },
    stop,
    stopPlay({ id }) {
      stop({ id })
      ready.get(id)?.release()
      ready.delete(id)
    },
  })
}
