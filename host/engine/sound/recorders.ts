/**
 * Records the user's voice: one recording at a time for each of the app's recorders. Calls out of
 * order are refused, since a phone may refuse them too.
 */

import { type Microphone, openMicrophone } from '#host/engine/sound/microphone.ts'
import { recordVoice } from '#host/engine/sound/voice_recording.ts'
import { reportsToApp, serveBridge } from '#platform/bridge.ts'
import { directories } from '#platform/files.ts'
import type { HostLink } from '#platform/host_link.ts'
import { failureOf } from '#platform/media_failure.ts'
import { recorderChannel } from '#platform/voice_recorder.ts'

interface Recorder {
  /** Open from "init" on: no first word waits for it. */
  readonly microphone: Microphone
  state: 'unprepared' | 'ready' | 'recording' | 'stopping'
  /** Ends the running recording. */
  release(): void
}

const success = { result: 'success' }
const failed = (error: unknown) => ({ result: String(error), failure: String(failureOf(error)) })

export function serveRecorders(link: HostLink): void {
  const app = reportsToApp(recorderChannel, link)
  const recorders = new Map<string, Recorder>()

  function recorderThatIs(state: Recorder['state'], id: string): Recorder {
    const recorder = recorders.get(id)
    if (recorder?.state === state) return recorder
    throw new Error(`the recorder is ${recorder?.state ?? 'unknown'}, not ${state}`)
  }

  /** The app hears of every end: as a failed "onStart", or as an "onStop". */
  function record(id: string, recorder: Recorder) {
    const path = `${directories.temporary}/voice_${crypto.randomUUID()}.m4a`
    let end: 'onStart' | 'onStop' = 'onStart'
    const released = new Promise<void>((resolve) => {
      recorder.release = resolve
    })
    recordVoice(path, {
      released,
      onStart() {
        app.onStart({ id, ...success })
        end = 'onStop'
      },
      onAmplitude: (amplitude) => app.onAmplitude({ id, ...success, amplitude: String(amplitude) }),
    })
      .finally(() => {
        recorder.state = 'ready'
      })
      .then(
        // Like phones that tell whole seconds.
        (seconds) =>
          app.onStop({
            id,
            ...success,
            voicePath: path,
            audioTimeLength: String(Math.floor(seconds)),
          }),
        (error) => app[end]({ id, ...failed(error) }),
      )
  }

  serveBridge(recorderChannel, link, {
    async init({ id }) {
      if (recorders.has(id)) throw new Error('the recorder has been initialized already')
      const recorder: Recorder = {
        microphone: openMicrophone(),
        state: 'unprepared',
        release() {},
      }
      recorders.set(id, recorder)
      const outcome = await recorder.microphone.track.then(() => success, failed)
      if (outcome === success) recorder.state = 'ready'
      app.onInit({ id, ...outcome })
    },
    start({ id }) {
      const recorder = recorderThatIs('ready', id)
      recorder.state = 'recording'
      record(id, recorder)
    },
    stop({ id }) {
      const recorder = recorderThatIs('recording', id)
      recorder.state = 'stopping'
      recorder.release()
    },
    stopPlay({ id }) {
      recorders.get(id)?.microphone.release()
      recorders.delete(id)
    },
  })
}
