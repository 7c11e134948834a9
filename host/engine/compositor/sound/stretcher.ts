/** Time stretching and pitch shifting, independent of each other. */

import { type Stereo, sampleRate, silence } from '#host/engine/compositor/sound/stereo.ts'
import { once } from '#platform/once.ts'

/** The exports of the WebAssembly module that are used here. Pointers lead into `HEAP8`. */
interface StretchModule {
  readonly HEAP8: Int8Array
  /** Allocates the input buffers for so many frames, followed by the output buffers. */
  _setBuffers(channels: number, frames: number): number
  _inputLatency(): number
  _outputLatency(): number
  _reset(): void
  _seek(frames: number, speed: number): void
  _process(framesIn: number, framesOut: number): void
  _setTransposeSemitones(semitones: number, tonalityLimit: number): void
  _setFormantSemitones(semitones: number, keepsFormants: boolean): void
}

interface StretchProcessor {
  readonly wasmModule: StretchModule
}

/** The size of the buffers in frames. */
const roomFrames = 16_384
/**
 * The tonality limit: above it, the spectrum is shifted as a whole, since overtones that are
 * shifted one by one sound like bells.
 */
const tonalityLimit = 8000 / sampleRate

/** A pool of idle instances. Each holds 16 MB, so no more are made than play at once. */
const idle: Stretcher[] = []

export class Stretcher {
  /** The input and output latency in frames. */
  readonly lead: number
  readonly delay: number
  private readonly room: number

  private constructor(private readonly library: StretchModule) {
    this.lead = library._inputLatency()
    this.delay = library._outputLatency()
    this.room = library._setBuffers(2, roomFrames)
  }

  static async open(): Promise<Stretcher> {
    return idle.pop() ?? new Stretcher(await newModule())
  }

  /** Pitch and formant shift, in semitones. */
  tune(pitch: number, formants: number): void {
    this.library._setTransposeSemitones(pitch, tonalityLimit)
    const isApart = formants !== pitch
    this.library._setFormantSemitones(isApart ? formants : 0, isApart)
  }

  /** Begins a new sound, with pre-roll. */
  begin(sound: Stereo, speed: number): void {
    this.library._reset()
    this.put(sound)
    this.library._seek(sound[0].length, speed)
  }

  process(sound: Stereo, count: number): Stereo {
    this.put(sound)
    this.library._process(sound[0].length, count)
    const made = silence(count)
    for (const [side, samples] of made.entries()) samples.set(this.buffer(side + 2, count))
    return made
  }

  close(): void {
    idle.push(this)
  }

  private put(sound: Stereo): void {
    if (sound[0].length > roomFrames) throw new RangeError('so much sound does not fit at a time')
    for (const [side, samples] of sound.entries()) this.buffer(side, samples.length).set(samples)
  }

  private buffer(index: number, frames: number): Float32Array {
    const start = this.room + index * roomFrames * Float32Array.BYTES_PER_ELEMENT
    return new Float32Array(this.library.HEAP8.buffer, start, frames)
  }
}

interface ProcessorOptions {
  readonly outputChannelCount: readonly number[]
  readonly numberOfOutputs: number
  onReady(): void
}
type ProcessorClass = new (options: ProcessorOptions) => StretchProcessor

const processorClass = once(loadLibrary)

/**
 * The library is written as an `AudioWorkletProcessor`, which only plays live. It needs no more of
 * a worklet than these globals.
 */
function loadLibrary(): Promise<ProcessorClass> {
  return new Promise((resolve, reject) => {
    Object.assign(globalThis, {
      sampleRate,
      currentTime: 0,
      AudioWorkletProcessor: class {
        readonly port
        constructor({ onReady }: ProcessorOptions) {
          this.port = { postMessage: onReady } // the first message signals that it is ready
        }
      },
      registerProcessor: (_name: string, processor: ProcessorClass) => resolve(processor),
    })
    import('signalsmith-stretch').catch(reject)
  })
}

async function newModule(): Promise<StretchModule> {
  const Processor = await processorClass()
  return new Promise((resolve) => {
    const processor = new Processor({
      numberOfOutputs: 1,
      outputChannelCount: [2],
      onReady: () => resolve(processor.wasmModule),
    })
  })
}
