/** Encodes frames of any size to H.264 of one size, on several encoders in parallel. */

import { EncodedPacket, type EncodedVideoPacketSource } from 'mediabunny'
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

/** A frame in the order in which it is shown: without a chunk it is still to be encoded. */
interface Picture {
  readonly timestamp: number
  chunk?: EncodedVideoChunk
  description?: EncodedVideoChunkMetadata | undefined
}

/**
 * A single encoder scales and encodes on one core only, slower than the frames are decoded. Several
 * keep up in turns: each encodes a whole GOP, which begins with a key frame.
 */
export const encoderCount = 3
export const gopLength = 15
const mostQueuedBytes = 120 * 1024 ** 2

export function encoderSettings({ width, height }: Size): VideoEncoderConfig {
  const bitrate = width * height * 5
  return { codec: 'avc1.640034', width, height, bitrate, latencyMode: 'quality' }
}

export function h264Encoder(track: EncodedVideoPacketSource, size: Size): H264Encoder {
  const pictures: Picture[] = []
  let count = 0
  let described = false
  let written: Promise<unknown> = Promise.resolve()
  let failure: unknown
  let wake = () => {}

  const encoders = Array.from({ length: encoderCount }, () => {
    const encoder = new VideoEncoder({ output: take, error: fail })
    encoder.configure(encoderSettings(size))
    encoder.ondequeue = () => wake()
    return encoder
  })

  function take(chunk: EncodedVideoChunk, description?: EncodedVideoChunkMetadata) {
    const picture = pictures.find(({ timestamp }) => timestamp === chunk.timestamp)
    if (picture) Object.assign(picture, { chunk, description })
    write()
  }

  /** Frames that no encoder has taken yet. Some give the first chunk only dozens of frames later. */
  const queued = () => encoders.reduce((sum, { encodeQueueSize }) => sum + encodeQueueSize, 0)

  function fail(error: unknown) {
    failure ??= error
    wake()
  }

  /** Reorders the packets by presentation time, and writes those whose duration is known. */
  function write(end?: number) {
    for (;;) {
      const [picture, next] = pictures
      const until = next ? next.timestamp / 1e6 : end
      if (!picture?.chunk || until === undefined) return
      pictures.shift()
      const packet = EncodedPacket.fromEncodedChunk(picture.chunk)
      const shown = packet.clone({ duration: until - packet.timestamp })
      const description = described ? undefined : picture.description
      described = true
      written = written.then(() => track.add(shown, description))
      written.catch(fail)
    }
  }

  return {
    async add(picture) {
      if (failure) {
        picture.close()
        throw failure
      }
      const mostQueued = mostQueuedBytes / bytesOf(picture)
      pictures.push({ timestamp: picture.timestamp })
      const encoder = encoders[Math.floor(count / gopLength) % encoderCount]
      encoder?.encode(picture, { keyFrame: count % gopLength === 0 })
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
