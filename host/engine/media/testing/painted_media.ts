/** Films and photos that a test paints, and what is seen and heard in those made of them. */

import {
  ALL_FORMATS,
  AudioSample,
  AudioSampleSink,
  AudioSampleSource,
  BufferTarget,
  CanvasSource,
  Input,
  Mp4OutputFormat,
  Output,
  Quality,
  type Rotation,
  UrlSource,
  VideoSample,
  VideoSampleSink,
} from 'mediabunny'
import { files } from '#platform/files.ts'

/**
 * Order matters where a pixel is equally far from several colours: nearestColour sorts stably, so
 * the one listed first wins. A pixel of 64, 64, 64 is 192 away from black, gray and purple alike,
 * and is called black.
 */
export const colours = {
  red: [255, 0, 0],
  lime: [0, 255, 0],
  blue: [0, 0, 255],
  yellow: [255, 255, 0],
  magenta: [255, 0, 255],
  cyan: [0, 255, 255],
  black: [0, 0, 0],
  gray: [128, 128, 128],
  purple: [128, 0, 128],
  white: [255, 255, 255],
}
export type ColourName = keyof typeof colours

/**
 * The time is in seconds from the start of the film; a photo is painted once, at 0.
 */
type Paint = (context: OffscreenCanvasRenderingContext2D, time: number) => void

interface PaintedFilm {
  readonly width: number
  readonly height: number
  readonly seconds: number
  readonly frameRate?: number
  readonly rotation?: Rotation
  /** Mirrored after the rotation, as front cameras do. */
  readonly flip?: boolean
  readonly codec?: 'avc' | 'vp9'
  readonly paint: Paint
  /** When a tone is heard; without it the film is silent. */
  readonly isLoud?: (time: number) => boolean
}

/**
 * Without a type, convertToBlob encodes a PNG whatever the path ends in, so the painted colours
 * survive without loss.
 */
export async function savePhoto(path: string, width: number, height: number, paint: Paint) {
  const context = canvas(width, height)
  paint(context, 0)
  const photo = await context.canvas.convertToBlob()
  await files.write(path, new Uint8Array(await photo.arrayBuffer()))
}

export async function saveFilm(path: string, film: PaintedFilm): Promise<void> {
  await files.write(path, await drawVideo(film))
}

/**
 * Tracks have to be added before the output starts, and the target has its buffer only once the
 * output is finalized.
 */
export async function drawVideo(film: PaintedFilm): Promise<Uint8Array> {
  const { seconds, frameRate = 30, isLoud } = film
  const context = canvas(film.width, film.height)
  const target = new BufferTarget()
  const output = new Output({ format: new Mp4OutputFormat(), target })
  const pictures = new CanvasSource(context.canvas, {
    codec: film.codec ?? 'avc',
    quality: new Quality('high'),
  })
  output.addVideoTrack(pictures, { rotation: film.rotation ?? 0, flip: film.flip ?? false })
  const sound = new AudioSampleSource({ codec: 'opus', quality: new Quality('high') })
  if (isLoud) output.addAudioTrack(sound)
  await output.start()
  if (isLoud) {
    // One mono wave covers the whole film. The tone swings between -0.5 and 0.5, well above the
    // 0.2 from which listen counts a sound as loud.
    const wave = Float32Array.from({ length: seconds * 48_000 }, (_, index) =>
      isLoud(index / 48_000) ? Math.sin(index / 12) / 2 : 0,
    )
    const form = { format: 'f32', numberOfChannels: 1, sampleRate: 48_000, timestamp: 0 } as const
    using tone = new AudioSample({ data: wave, ...form })
    await sound.add(tone)
  }
  // A length that is no whole number of frames gets a shorter last one: 0.05 seconds at 30 frames
  // per second make two frames, the second lasting about 0.017 instead of 0.033 seconds.
  for (let index = 0; index < seconds * frameRate; index++) {
    const time = index / frameRate
    film.paint(context, time)
    // The source takes the canvas as it is now, so painting comes first; waiting keeps the loop
    // from running ahead of the encoder.
    await pictures.add(time, Math.min(1 / frameRate, seconds - time))
  }
  await output.finalize()
  return new Uint8Array(target.buffer ?? [])
}

/** The same video with an unknown codec in place of that of its pictures, or of its sound. */
export function withoutCodec(film: Uint8Array, tag: 'avc1' | 'Opus' = 'avc1'): Uint8Array {
  const changed = film.slice()
  for (let at = 0; at < film.length; at++) {
    // Only the first byte of the tag is overwritten. The length stays the same, so the sizes and
    // offsets stored in the file still hold.
    if (String.fromCharCode(...film.subarray(at, at + 4)) === tag) changed[at] = 0
  }
  return changed
}

/** The same video in VP9, said to be HDR: its colours are now brighter than those of a screen. */
export function asHdr(film: Uint8Array): Uint8Array {
  const changed = film.slice()
  // This decoding makes one character of each byte, so an index in the text is also an offset in
  // the bytes.
  const colours = new TextDecoder('latin1').decode(film).indexOf('colrnclx')
  if (colours < 0) throw new Error('the film does not name its colours')
  const hybridLogGamma = 18
  // The eight letters found are followed by two bytes for the primaries and then two, high byte
  // first, for the transfer function, which therefore begins at 10.
  changed.set([0, hybridLogGamma], colours + 10)
  return changed
}

/** The same video with packets that no decoder understands, as if it were encrypted. */
export function withoutPictures(film: Uint8Array): Uint8Array {
  const changed = film.slice()
  const text = new TextDecoder('latin1').decode(film)
  const start = text.indexOf('mdat') + 4
  // The name of a box follows its size of four bytes, so the end lies 4 before "moov" to leave
  // that size intact. Where "moov" comes first, everything up to the end of the file is changed.
  const end = text.indexOf('moov') > start ? text.indexOf('moov') - 4 : film.length
  // XOR with a value other than 0 alters every byte of the range but not its length, so the index
  // of the film still finds the packets.
  for (let at = start; at < end; at++) changed[at] = (changed[at] ?? 0) ^ 0xa5
  return changed
}

export function openFilm(path: string): Input {
  return new Input({ source: new UrlSource(files.url(path)), formats: ALL_FORMATS })
}

/** The colours at points that are given as shares of width and height. */
export async function look(path: string, time: number, ...points: [x: number, y: number][]) {
  const picture = await pictureOf(path, time)
  // The display size has the rotation applied, so points refer to the picture as it is seen.
  const context = canvas(picture.displayWidth, picture.displayHeight)
  picture.draw(context, 0, 0)
  picture.close()
  const { width, height } = context.canvas
  return points
    .map(([x, y]) => nearestColour(context.getImageData(x * width, y * height, 1, 1).data))
    .join(' ')
}

async function pictureOf(path: string, time: number): Promise<VideoSample> {
  // All other endings are taken for photos, for which the time is ignored.
  if (!path.endsWith('.mp4')) {
    const photo = await createImageBitmap(new Blob([new Uint8Array(await files.read(path))]))
    return new VideoSample(photo, { timestamp: 0 })
  }
  const track = await openFilm(path).getPrimaryVideoTrack()
  const picture = track && (await new VideoSampleSink(track).getSample(time))
  if (!picture) throw new Error(`${path} has no picture at ${time}`)
  return picture
}

function canvas(width: number, height: number): OffscreenCanvasRenderingContext2D {
  // Reading pixels back often is faster from a canvas that the browser keeps in main memory.
  const context = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true })
  if (!context) throw new Error('there is no memory for a picture')
  return context
}

/**
 * Differences of red, green and blue are added up, so 250, 10, 5 is 20 away from red. Alpha counts
 * only where it is 0; without a pixel the answer is black.
 */
export function nearestColour(pixel: ArrayLike<number> = []): string {
  if (pixel[3] === 0) return 'nothing'
  const distance = (colour: readonly number[]) =>
    colour.reduce((sum, value, index) => sum + Math.abs(value - (pixel[index] ?? 0)), 0)
  const byDistance = Object.entries(colours).sort(([, a], [, b]) => distance(a) - distance(b))
  return byDistance[0]?.[0] ?? ''
}

/** When the tone begins and ends, in tenths of a second. */
export async function listen(path: string): Promise<number[]> {
  const track = await openFilm(path).getPrimaryAudioTrack()
  const changes: number[] = []
  let heard = false
  if (!track) return changes
  for await (const sound of new AudioSampleSink(track).samples(0)) {
    const wave = new Float32Array(sound.numberOfFrames)
    sound.copyTo(wave, { planeIndex: 0, format: 'f32-planar' })
    const loud = wave.some((value) => Math.abs(value) > 0.2)
    // Entries alternate between beginning and end, starting with a beginning. Each is the start of
    // the decoded block in which the change shows, and a tone that lasts until the end of the film
    // adds no end.
    if (loud !== heard) changes.push(Math.round(sound.timestamp * 10) / 10)
    heard = loud
    sound.close()
  }
  return changes
}
