/** Encodes frames of any size to H.264 of one size, on several encoders in parallel. */

import { EncodedPacket, type EncodedVideoPacketSource } from 'mediabunny'
import { yuvFrame } from '#host/engine/film_writer/yuv_frame.ts'
import { isFirefox } from '#host/engine/firefox.ts'
import type { Size } from '#proto/size.ts'

export interface H264Encoder {
  /**
   * Takes ownership of the frame, which is shown until the next one. Back pressure: resolves once
   * the queue is short enough.
   */
  add(picture: VideoFrame): Promise<void>
  /** Flushes the encoders. The last frame is shown until `end`, in seconds. */
  finish(end: number): Promise<void>
  /** Frees the encoders, whatever is still in their queues. */
  close(): void
}

/** What one encoder encodes in a row: a key frame and those that refer to it. */
interface Gop {
  /** Of the frames, as they are shown. */
  readonly timestamps: number[]
  /** In the order in which they are decoded, which may be another one. */
  readonly chunks: Chunk[]
  written: number
}

type Chunk = readonly [EncodedVideoChunk, EncodedVideoChunkMetadata | undefined]

/**
 * A single encoder scales and encodes on one core only, slower than the frames are decoded. Several
 * keep up in turns: each encodes a whole GOP, which begins with a key frame.
 */
export const encoderCount = 3
export const gopLength = 15
const mostQueuedBytes = 120 * 1024 ** 2

export function encoderSettings({ width, height }: Size): VideoEncoderConfig {
  const bitrate = width * height * 5
  // The muxer makes the description of the stream: that of Firefox's encoder is damaged.
  const avc = { format: 'annexb' } as const
  return { codec: 'avc1.640034', width, height, bitrate, latencyMode: 'quality', avc }
}

export function h264Encoder(track: EncodedVideoPacketSource, size: Size): H264Encoder {
  const gops: Gop[] = []
  let described = false
  let written: Promise<unknown> = Promise.resolve()
  let failure: unknown
  let wake = () => {}
  let count = 0

  const encoders = Array.from({ length: encoderCount }, () => {
    const encoder = new VideoEncoder({ output: take, error: fail })
    encoder.configure(encoderSettings(size))
    encoder.ondequeue = () => wake()
    return encoder
  })

  function take(...chunk: Chunk) {
    const gop = gops.find(({ timestamps }) => timestamps.includes(chunk[0].timestamp))
    gop?.chunks.push(chunk)
    write()
  }

  /** Frames that no encoder has taken yet. Some give the first chunk only dozens of frames later. */
  const queued = () => encoders.reduce((sum, { encodeQueueSize }) => sum + encodeQueueSize, 0)

  function fail(error: unknown) {
    failure ??= error
    wake()
  }

  /** Writes the packets, GOP by GOP, as soon as their duration is known. */
  function write(end?: number) {
    for (;;) {
      const [gop, next] = gops
      const [chunk, description] = gop?.chunks[0] ?? []
      if (!gop || !chunk) return
      const after = gop.timestamps.find((time) => time > chunk.timestamp) ?? next?.timestamps[0]
      const until = after === undefined ? end : after / 1e6
      if (until === undefined) return
      gop.chunks.shift()
      gop.written += 1
      if (gop.written === gopLength) gops.shift()
      const packet = EncodedPacket.fromEncodedChunk(chunk)
      const shown = packet.clone({ duration: until - packet.timestamp })
      const metadata = described ? undefined : description
      described = true
      written = written.then(() => track.add(shown, metadata))
      written.catch(fail)
    }
  }

  return {
    async add(drawn) {
      const picture = isFirefox ? await yuvFrame(drawn) : drawn
      if (failure) {
        picture.close()
        throw failure
      }
      const mostQueued = mostQueuedBytes / bytesOf(picture)
      const keyFrame = count % gopLength === 0
      if (keyFrame) gops.push({ timestamps: [], chunks: [], written: 0 })
      gops.at(-1)?.timestamps.push(picture.timestamp)
      const encoder = encoders[Math.floor(count / gopLength) % encoderCount]
      encoder?.encode(picture, { keyFrame })
      count += 1
      // Otherwise an encoder that looks ahead would keep the end of this GOP until its next one.
      if (count % gopLength === 0) encoder?.flush().catch(fail)
      picture.close()
      while (queued() > mostQueued && !failure) {
        await new Promise<void>((resolve) => {
          wake = resolve
        })
      }
      if (failure) throw failure
      await written
    },

    async finish(end) {
      await Promise.all(encoders.map((encoder) => encoder.flush()))
      write(end)
      if (gops.some(({ timestamps, written }) => written < timestamps.length)) {
        throw new Error('the encoder has lost frames')
      }
      await written
    },

    close() {
      fail(new Error('nobody wants the film any more')) // rejects pending calls
      for (const encoder of encoders) if (encoder.state !== 'closed') encoder.close()
    },
  }
}

/** Decoded frames are YUV 4:2:0, with 1.5 bytes per pixel; drawn ones are RGBA, with four. */
function bytesOf({ format, codedWidth, codedHeight }: VideoFrame): number {
  const isDecoded = format === 'I420' || format === 'NV12'
  return codedWidth * codedHeight * (isDecoded ? 1.5 : 4)
}
