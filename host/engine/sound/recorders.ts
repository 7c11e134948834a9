/** Records the user's voice: one recording at a time for each of the app's recorders. */

import { recorderChannel } from '#host/engine/engine_channels.ts'
import { recordVoice } from '#host/engine/sound/voice_recording.ts'
import { serveBridge } from '#host/serve_bridge.ts'
import { directories } from '#platform/files.ts'
import type { HostLink } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'

interface RecorderCall {
  readonly id: string
}

const success = { result: 'success' }

export function serveRecorders(link: HostLink): void {
  const app = new MethodChannel(recorderChannel, link)
  /** What ends the recording of each recorder that has one. */
  const running = new Map<string, () => void>()

  function tell(id: string, event: string, report: Record<string, string>) {
    app.invokeMethod(event, { id, ...report }).catch((error) => console.error(error))
  }

  /** The app hears of every end: as a failed "onStart", or as an "onStop". */
  function record(id: string) {
    let release = () => {}
    const released = new Promise<void>((resolve) => {
      release = resolve
    })
    running.set(id, release)

    const path = `${directories.temporary}/voice_${crypto.randomUUID()}.m4a`
    let end = 'onStart'
    recordVoice(path, {
      released,
      onStart() {
        tell(id, 'onStart', success)
        end = 'onStop'
      },
      onAmplitude: (amplitude) =>
        tell(id, 'onAmplitude', { ...success, amplitude: String(amplitude) }),
    })
      .finally(() => {
        if (running.get(id) === release) running.delete(id)
      })
      .then(
        (seconds) =>
          tell(id, 'onStop', { ...success, voicePath: path, audioTimeLength: String(seconds) }),
        (error) => tell(id, end, { result: String(error) }),
      )
  }

  function stop(values: unknown) {
    const { id } = values as RecorderCall
    running.get(id)?.()
    running.delete(id)
  }

  serveBridge(recorderChannel, link, {
    async init(values) {
      const { id } = values as RecorderCall
      tell(id, 'onInit', (await hasMicrophone()) ? success : { result: 'no microphone' })
    },
    start(values) {
      const { id } = values as RecorderCall
      if (!running.has(id)) record(id)
    },
    stop,
    stopPlay: stop,
  })
}

/** Whether there is one that the app may use, or ask for; it stays off. */
async function hasMicrophone(): Promise<boolean> {
  const { state } = await navigator.permissions.query({ name: 'microphone' })
  const devices = await navigator.mediaDevices.enumerateDevices()
  return state !== 'denied' && devices.some(({ kind }) => kind === 'audioinput')
}
