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
  const sound = await recordMicrophone(recording)
  const file = newFile(path)
  try {
    const seconds = await writeSound(sound, file.target)
    await file.finish()
    return seconds
  } catch (error) {
    await file.discard()
    throw error
  }
}

async function recordMicrophone(recording: VoiceRecording): Promise<Blob> {
  const microphone = openMicrophone()
  try {
    const track = await Promise.race([microphone.track, recording.released])
    if (!track) throw new Error('the microphone was let go before it was open')
    return await recordStream(new MediaStream([track]), recording)
  } finally {
    microphone.release()
  }
}

/**
 * Lets the browser record, in threads of its own: what a page reads from the microphone itself has
 * gaps whenever the page is busy, such as with a timeline that moves.
 */
async function recordStream(
  stream: MediaStream,
  { released, onStart, onAmplitude }: VoiceRecording,
): Promise<Blob> {
  const recorder = new MediaRecorder(stream, {
    mimeType: 'audio/webm;codecs=opus',
    audioBitsPerSecond: 128_000,
  })
  const recorded = new Promise<Blob>((resolve, reject) => {
    recorder.ondataavailable = ({ data }) => resolve(data)
    recorder.onerror = ({ error }) => reject(error)
  })
  recorder.start()
  // Its own event comes later, when the sound of before is in the file already.
  onStart()
  const stopMeasuring = measureAmplitude(stream, onAmplitude)
  try {
    // It ends by itself when the phone takes the microphone away: for a call, or with its cable.
    await Promise.race([released.then(lastWords), recorded])
    if (recorder.state === 'recording') recorder.stop()
    return await recorded
  } finally {
    stopMeasuring()
  }
}

/**
 * Browsers drop what is not in the file yet when a recording is stopped: an incomplete packet of up to
 * 60 ms, and packets that wait for a busy page.
 */
const lastWords = () =>
  new Promise((resolve) => {
    setTimeout(() => requestIdleCallback(resolve, { timeout: 1000 }), 60)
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
async function writeSound(sound: Blob, target: Target): Promise<number> {
  const input = new Input({ source: new BlobSource(sound), formats: [WEBM] })
  const track = await input.getPrimaryAudioTrack()
  const decoderConfig = await track?.getDecoderConfig()
  if (!track || !decoderConfig) throw new Error('the recorder has given no sound')
  const output = new Output({ format: new Mp4OutputFormat(), target })
  const source = new EncodedAudioPacketSource('opus')
  output.addAudioTrack(source)
  await output.start()
  let seconds = 0
  for await (const packet of new EncodedPacketSink(track).packets()) {
    const duration = opusDuration(packet.data)
    await source.add(packet.clone({ timestamp: seconds, duration }), { decoderConfig })
    seconds += duration
  }
  if (seconds === 0) throw new Error('nothing was recorded')
  await output.finalize()
  return seconds
}

/**
 * The length of an Opus packet in seconds, as its first bytes tell it (RFC 6716, section 3.1). The
 * timestamps of recorders are rounded, and follow another clock than the microphone's.
 */
function opusDuration([head = 0, count = 0]: Uint8Array): number {
  const kind = head >> 3
  const lengths = kind < 12 ? [10, 20, 40, 60] : kind < 16 ? [10, 20] : [2.5, 5, 10, 20]
  const frames = [1, 2, 2, count & 0x3f]
  return ((lengths[kind % lengths.length] ?? 0) * (frames[head & 3] ?? 0)) / 1000
}
