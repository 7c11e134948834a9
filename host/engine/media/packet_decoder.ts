/** Runs the browser's sound decoder, and tells for each piece which packet it came from. */

import type { EncodedPacket } from 'mediabunny'

/** Packets that the decoder works on while the caller takes what is ready. */
const mostQueued = 8

export class PacketDecoder {
  /**
   * Packets whose sound has not come out, in their order. When the decoder has failed, the first of
   * them is the one that it could not read.
   */
  readonly waiting: EncodedPacket[] = []
  /** Why it has ended early. */
  failure: unknown = null
  private readonly decoder: AudioDecoder
  private readonly ready: AudioData[] = []
  private start: number | null = null
  private hasAll = false
  private isFlushed = false
  private wake = () => {}

  /** When `signal` aborts, `next` ends at once, whatever the decoder does. */
  constructor(
    config: AudioDecoderConfig,
    private readonly nextPacket: () => Promise<EncodedPacket | null>,
    private readonly signal?: AbortSignal,
  ) {
    this.decoder = new AudioDecoder({
      output: (data) => {
        this.ready.push(data)
        this.wake()
      },
      error: (error) => {
        this.failure = error
        this.wake()
      },
    })
    this.decoder.ondequeue = () => this.wake()
    signal?.addEventListener('abort', () => this.wake(), { once: true })
    this.decoder.configure(config)
  }

  /** The next piece of sound; null at the end, and where the decoder has failed or was aborted. */
  async next(): Promise<AudioData | null> {
    for (;;) {
      const data = this.ready.shift()
      if (data) return data
      if (this.failure || this.isFlushed || this.signal?.aborted) return null
      if (this.hasAll || this.decoder.decodeQueueSize >= mostQueued) await this.change()
      else await this.feed()
    }
  }

  close(): void {
    for (const data of this.ready) data.close()
    if (this.decoder.state !== 'closed') this.decoder.close()
  }

  private async feed(): Promise<void> {
    const packet = await this.nextPacket()
    if (packet) this.waiting.push(packet)
    if (this.failure) return
    if (packet) {
      // Some decoders drop what comes before zero, as the first packets of most films do.
      this.start ??= packet.timestamp
      const sinceStart = packet.clone({ timestamp: packet.timestamp - this.start })
      this.decoder.decode(sinceStart.toEncodedAudioChunk())
      return
    }
    this.hasAll = true
    const flushed = () => {
      this.isFlushed = true
      this.wake()
    }
    this.decoder.flush().then(flushed, () => {}) // a failure comes to the error callback, too
  }

  private change(): Promise<void> {
    return new Promise((resolve) => {
      this.wake = resolve
    })
  }
}
