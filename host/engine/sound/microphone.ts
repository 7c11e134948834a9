/**
 * The phone's microphone, shared and reference-counted: opened for the first user, closed after the
 * last.
 */

import { isFirefox } from '#host/engine/firefox.ts'
import { MediaError } from '#host/engine/media/media_error.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

export interface Microphone {
  /** Rejects where there is none, or where the user refuses it. */
  readonly track: Promise<MediaStreamTrack>
  release(): void
}

interface Shared {
  readonly track: Promise<MediaStreamTrack>
  users: number
}

/**
 * Voice processing off: automatic gain control begins a recording far too low, for more than a
 * second.
 */
const unprocessed: MediaTrackConstraints = {
  channelCount: 1,
  echoCancellation: false,
  noiseSuppression: false,
  autoGainControl: false,
}

/** How long the browser may take to begin to process sound, in milliseconds. */
const longestStart = 5_000

let shared: Shared | null = null

export function openMicrophone(): Microphone {
  const opened = shared ?? { track: openTrack(), users: 0 }
  shared = opened
  opened.users += 1
  const forget = () => {
    if (shared === opened) shared = null
  }
  // One that has failed or ended is opened anew for the next user.
  opened.track.then((track) => track.addEventListener('ended', forget), forget)
  let isReleased = false
  return {
    track: opened.track,
    release() {
      if (isReleased) return
      isReleased = true
      opened.users -= 1
      if (opened.users > 0) return
      forget()
      // The microphone may open only after this call, when the user has answered the permission
      // prompt.
      opened.track.then((track) => track.stop()).catch(() => {})
    },
  }
}

async function openTrack(): Promise<MediaStreamTrack> {
  if (isFirefox) await expectSoundOutput()
  const stream = await navigator.mediaDevices
    .getUserMedia({ audio: unprocessed })
    .catch((error) => {
      if (error.name !== 'NotFoundError') throw error
      throw new MediaError(MediaFailure.NO_MICROPHONE, 'there is no microphone', error)
    })
  const [track] = stream.getAudioTracks()
  if (!track) throw new Error('the microphone gives no sound')
  return track
}

/**
 * Firefox gives silence for every microphone while there is no sound output, and does not say so. An
 * `AudioContext` never starts then.
 */
async function expectSoundOutput(): Promise<void> {
  const context = new AudioContext()
  const late = new Promise<boolean>((resolve) => setTimeout(resolve, longestStart, false))
  const hasStarted = await Promise.race([context.resume().then(() => true), late])
  await context.close()
  if (hasStarted) return
  const message = 'the browser records only where there is a sound output'
  throw new MediaError(MediaFailure.NO_SOUND_OUTPUT, message)
}
