/**
 * Decodes the frames of a clip from its proxy; from the clip itself once the proxy cannot be read:
 * newer ones have taken its room, the phone has emptied the folder, or a power cut has damaged it.
 */

import type { VideoSample } from 'mediabunny'
import { undamagedFrames } from '#host/engine/media/film_frames.ts'
import { FrameDecoder } from '#host/engine/media/frame_decoder.ts'

export class ProxyDecoder {
  private frames: FrameDecoder
  private isProxy = true
  private isClosed = false

  constructor(
    proxy: string,
    private readonly clip: string,
  ) {
    this.frames = new FrameDecoder(proxy, undamagedFrames)
  }

  /** As `FrameDecoder.at`. */
  async at(seconds: number, isAlone = false): Promise<VideoSample> {
    try {
      return await this.frames.at(seconds, isAlone)
    } catch (error) {
      if (!this.isProxy || this.isClosed) throw error
      this.isProxy = false
      this.frames.close()
      this.frames = new FrameDecoder(this.clip)
      return await this.frames.at(seconds, isAlone)
    }
  }

  close(): void {
    this.isClosed = true
    this.frames.close()
  }
}
