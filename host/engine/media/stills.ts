/** Still pictures of films and photos, as small as they are shown. */

import { EncodedPacketSink, type Input, VideoSampleSink } from 'mediabunny'
import { ByteCache } from '#host/engine/media/byte_cache.ts'
import { encodeStill, type StillSize } from '#host/engine/media/encode_still.ts'
import { fileVersion } from '#host/engine/media/file_version.ts'
import { pictureTrack, readFilm } from '#host/engine/media/film_file.ts'
import { type Order, OrderQueue } from '#host/engine/media/order_queue.ts'
import { isPhoto, readSmallBitmap } from '#host/engine/media/photo_file.ts'

export interface StillRequest extends StillSize {
  readonly path: string
  /** Into the film: its first and last frame stand for all times before and after. */
  readonly seconds: number
  /** So many seconds earlier will do where it spares decoding. */
  readonly early?: number
}

interface Wanted extends StillRequest {
  readonly isPhoto: boolean
}
type StillOrder = Order<Wanted, Uint8Array>

/** Seconds by which a frame may begin later than asked: times are never quite exact. */
const tolerance = 0.001

const drawn = new ByteCache(32 * 1024 ** 2)
// More decoders side by side are not faster.
const queue = new OrderQueue<Wanted, Uint8Array>(4, drawStills)

/** An encoded picture. Rejects as soon as `signal` aborts. */
export async function drawStill(request: StillRequest, signal?: AbortSignal): Promise<Uint8Array> {
  const { path, seconds, early = 0, width, height, fit } = request
  const file = `${path}:${await fileVersion(path)}`
  const key = [file, seconds, early, width, height, fit].join(':')
  const known = drawn.get(key)
  if (known) return known

  const photo = await isPhoto(path)
  // What is decoded from the same frame on is drawn in one go.
  const start = photo ? 0 : await readFilm(path, (film) => keyFrame(film, seconds))
  const chosen = seconds - start <= early ? start : seconds
  const wanted = { ...request, seconds: chosen, isPhoto: photo }
  const still = await queue.order(`${file}:${start}`, wanted, signal)
  drawn.set(key, still)
  return still
}

async function keyFrame(film: Input, seconds: number): Promise<number> {
  const packets = new EncodedPacketSink(await pictureTrack(film))
  const packet = await packets.getKeyPacket(seconds + tolerance, { metadataOnly: true })
  return packet?.timestamp ?? 0
}

async function drawStills(orders: readonly StillOrder[]): Promise<void> {
  const { path = '', isPhoto = false } = orders[0]?.request ?? {}
  if (isPhoto) await drawPhoto(path, orders)
  else await readFilm(path, (film) => drawFrames(film, orders))
}

async function drawPhoto(path: string, orders: readonly StillOrder[]): Promise<void> {
  const box = {
    width: Math.max(...orders.map(({ request }) => request.width)),
    height: Math.max(...orders.map(({ request }) => request.height)),
  }
  const photo = await readSmallBitmap(path, box)
  for (const { request, resolve } of orders) resolve(encodeStill(photo, request))
  photo.close()
}

async function drawFrames(film: Input, orders: readonly StillOrder[]): Promise<void> {
  const track = await pictureTrack(film)
  const first = await track.getFirstTimestamp()
  const inOrder = orders.toSorted((one, other) => one.request.seconds - other.request.seconds)
  const times = inOrder.map(({ request }) => Math.max(first, request.seconds + tolerance))
  for await (const frame of new VideoSampleSink(track).samplesAtTimestamps(times)) {
    const order = inOrder.shift()
    if (!frame || !order) throw new Error('the film cannot be decoded there')
    order.resolve(encodeStill(frame, order.request))
    frame.close()
  }
}
