/** Records the microphone to an Opus file. */

import {
  BlobSource,
  EncodedAudioPacketSource,
  EncodedPacketSink,
  Input,
  Mp4OutputFormat,
  Output,
  type Target,
  WEBM,
} from 'mediabunny'
import { newFile } from '#host/engine/media/new_file.ts'
import { openMicrophone } from '#host/engine/sound/microphone.ts'
import { whenFree } from '#platform/when_free.ts'

/** How long a sound may take from the microphone to the recorder, in milliseconds. */
const longestDelay = 100

export interface VoiceRecording {
  /** Resolves to end the recording; the microphone is free from then on. */
  readonly released: Promise<void>
  /** From now on everything is recorded: some time after the microphone has been opened. */
  onStart(): void
  /** The peak level since the last call, from 0 to 1, about ten times a second. */
  onAmplitude(amplitude: number): void
}

/**
 * Resolves with the duration of the file in seconds. A recording whose microphone the phone takes
 * away ends there. Where it fails, it leaves no file.
 */
export async function recordVoice(path: string, recording: VoiceRecording): Promise<number> {
  const recorded = await recordMicrophone(recording)
  const file = newFile(path)
  try {
    const seconds = await writeSound(recorded, file.target)
    await file.finish()
    return seconds
  } catch (error) {
    await file.discard()
    throw error
  }
}

interface Recorded {
  readonly sound: Blob
  /** When it was released, in milliseconds. The sound itself goes on for a moment. */
  readonly end: number
}

async function recordMicrophone(recording: VoiceRecording): Promise<Recorded> {
  const microphone = openMicrophone()
  try {
    const track = await Promise.race([microphone.track, recording.released])
    if (!track) throw new Error('the microphone was let go before it was open')
    return await recordTrack(track, recording)
  } finally {
    microphone.release()
  }
}

/**
 * Lets the browser record, in threads of its own: what a page reads from the microphone itself has
 * gaps whenever the page is busy, such as with a timeline that moves.
 */
async function recordTrack(
  track: MediaStreamTrack,
  { released, onStart, onAmplitude }: VoiceRecording,
): Promise<Recorded> {
  const stream = new MediaStream([track])
  const recorder = new MediaRecorder(stream, {
    mimeType: 'audio/webm;codecs=opus',
    audioBitsPerSecond: 128_000,
  })
  // When the phone takes the microphone away: for a call, or with its cable.
  const gone = new Promise((resolve) => {
    track.addEventListener('ended', resolve, { once: true })
  })
  const recorded = new Promise<Blob>((resolve, reject) => {
    recorder.ondataavailable = ({ data }) => resolve(data)
    recorder.onerror = ({ error }) => reject(error)
  })
  recorder.start()
  const start = performance.now()
  // Its own event comes later, when the sound of before is in the file already.
  onStart()
  const stopMeasuring = measureAmplitude(stream, onAmplitude)
  try {
    await Promise.race([released, gone, recorded])
    const end = performance.now() - start
    await lastWords()
    recorder.stop()
    return { sound: await recorded, end }
  } finally {
    stopMeasuring()
  }
}

/**
 * Browsers drop what is not in the file yet when a recording is stopped: an incomplete packet of up to
 * 60 ms, and packets that wait for a busy page.
 */
const lastWords = () =>
  new Promise<void>((resolve) => {
    setTimeout(() => whenFree(resolve, { timeout: 1000 }), 60)
  })

function measureAmplitude(stream: MediaStream, tell: (amplitude: number) => void): () => void {
  const context = new AudioContext()
  const analyser = new AnalyserNode(context, { fftSize: 8192 })
  context.createMediaStreamSource(stream).connect(analyser)
  const wave = new Float32Array(analyser.fftSize)
  const timer = setInterval(() => {
    analyser.getFloatTimeDomainData(wave)
    const loudest = wave.reduce((peak, value) => Math.max(peak, Math.abs(value)), 0)
    tell(Math.min(loudest, 1))
  }, 100)
  return () => {
    clearInterval(timer)
    context.close().catch(console.error)
  }
}

/** Copies the packets to an MP4 file: those of recorders lack a duration. */
async function writeSound({ sound, end }: Recorded, target: Target): Promise<number> {
  const input = new Input({ source: new BlobSource(sound), formats: [WEBM] })
  const track = await input.getPrimaryAudioTrack()
  const decoderConfig = await track?.getDecoderConfig()
  if (!track || !decoderConfig) throw new Error('the recorder has given no sound')
  const output = new Output({ format: new Mp4OutputFormat(), target })
  const source = new EncodedAudioPacketSource('opus')
  output.addAudioTrack(source)
  await output.start()
  let length = 0
  for await (const packet of new EncodedPacketSink(track).packets()) {
    if (length > end + longestDelay) break
    const packetLength = opusLength(packet.data)
    const times = { timestamp: length / 1000, duration: packetLength / 1000 }
    await source.add(packet.clone(times), { decoderConfig })
    length += packetLength
  }
  if (length === 0) throw new Error('nothing was recorded')
  await output.finalize()
  return length / 1000
}

/**
 * The length of an Opus packet in milliseconds, as its first bytes tell it (RFC 6716, section 3.1). The
 * timestamps of recorders are rounded, and follow another clock than the microphone's.
 */
function opusLength([head = 0, count = 0]: Uint8Array): number {
  const kind = head >> 3
  const lengths = kind < 12 ? [10, 20, 40, 60] : kind < 16 ? [10, 20] : [2.5, 5, 10, 20]
  const frames = [1, 2, 2, count & 0x3f]
  return (lengths[kind % lengths.length] ?? 0) * (frames[head & 3] ?? 0)
}
