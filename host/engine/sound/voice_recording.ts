/** Records the microphone to an Opus file. */

import {
  type AudioEncodingConfig,
  type AudioSample,
  MediaStreamAudioTrackSource,
  Mp4OutputFormat,
  Output,
  Quality,
} from 'mediabunny'
import { MediaError } from '#host/engine/media/media_error.ts'
import { newFile } from '#host/engine/media/new_file.ts'
import { openMicrophone } from '#host/engine/sound/microphone.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

/** How long the browser may take to begin to process sound, in milliseconds. */
const longestStart = 5_000

export interface VoiceRecording {
  /** Resolves to end the recording; the microphone is free from then on. */
  readonly released: Promise<void>
  /** The first audio frames have arrived: some time after the microphone has been opened. */
  onStart(): void
  /** The peak level since the last call, from 0 to 1, about ten times a second. */
  onAmplitude(amplitude: number): void
}

/**
 * Resolves with the duration of the file in seconds. A recording whose microphone the phone takes
 * away ends there. Where it fails, it leaves no file.
 */
export async function recordVoice(path: string, recording: VoiceRecording): Promise<number> {
  const { released, onStart, onAmplitude } = recording
  const file = newFile(path)
  const output = new Output({ format: new Mp4OutputFormat(), target: file.target })
  let seconds = 0
  let hasStarted = false
  const measure = amplitudeMeter(onAmplitude)
  const encoding: AudioEncodingConfig = {
    codec: 'opus',
    quality: new Quality('high'),
    onEncodedSample(sample) {
      if (!hasStarted) onStart()
      hasStarted = true
      measure(sample)
    },
    onEncodedPacket({ timestamp, duration }) {
      seconds = timestamp + duration
    },
  }
  try {
    await withMicrophone(released, async (track, ended) => {
      await expectSoundOutput()
      const source = new MediaStreamAudioTrackSource(track, encoding)
      const failure = source.errorPromise
      output.addAudioTrack(source)
      await output.start()
      await Promise.race([ended, failure])
    })
    await output.finalize()
    if (seconds === 0) throw new Error('nothing was recorded')
    await file.finish()
    return seconds
  } catch (error) {
    // Closing a file that cannot be written fails too, and tells nothing new.
    if (output.state === 'started') await output.cancel().catch(() => {})
    await file.discard()
    throw error
  }
}

/**
 * Opens the microphone for as long as `use` runs. `ended` resolves when it is released, or when the
 * phone takes it away: for a call, or with its cable.
 */
async function withMicrophone(
  released: Promise<void>,
  use: (track: MediaStreamAudioTrack, ended: Promise<void>) => Promise<void>,
): Promise<void> {
  const microphone = openMicrophone()
  try {
    const track = await Promise.race([microphone.track, released])
    if (!track) throw new Error('the microphone was let go before it was open')
    const gone = new Promise<void>((resolve) => {
      track.addEventListener('ended', () => resolve(), { once: true })
    })
    await use(track as MediaStreamAudioTrack, Promise.race([released, gone]))
  } finally {
    microphone.release()
  }
}

/**
 * Browsers without `MediaStreamTrackProcessor` read the microphone through an `AudioContext`.
 * Firefox never starts one while there is no sound output, and does not say so.
 */
async function expectSoundOutput(): Promise<void> {
  if ('MediaStreamTrackProcessor' in window) return
  const context = new AudioContext()
  const late = new Promise<boolean>((resolve) => setTimeout(resolve, longestStart, false))
  const hasStarted = await Promise.race([context.resume().then(() => true), late])
  await context.close()
  if (hasStarted) return
  const message = 'the browser records only where there is a sound output'
  throw new MediaError(MediaFailure.NO_SOUND_OUTPUT, message)
}

function amplitudeMeter(tell: (amplitude: number) => void): (sample: AudioSample) => void {
  let loudest = 0
  let since = 0
  return (sample) => {
    const wave = new Float32Array(sample.numberOfFrames)
    sample.copyTo(wave, { planeIndex: 0, format: 'f32-planar' })
    for (const value of wave) loudest = Math.max(loudest, Math.abs(value))
    if (sample.timestamp - since < 0.1) return
    tell(Math.min(loudest, 1))
    loudest = 0
    since = sample.timestamp
  }
}
