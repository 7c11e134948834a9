/**
 * A host link over a connection that may break and be restored, such as a WebSocket: it multiplexes
 * calls and their replies as binary frames. Both ends use it.
 *
 * The header of a frame is its kind (one byte) and the id of the call (four, little-endian). The
 * payload depends on the kind: a call has the length of the channel's name, the name and the
 * message; an answer has the message; a failure has its reason as text.
 */

import { type HostLink, LinkBrokenError, type MessageHandler } from '#platform/host_link.ts'

enum Kind {
  Call = 1,
  /** A call whose message is null. */
  BareCall = 2,
  Answer = 3,
  /** An answer that is null. */
  BareAnswer = 4,
  Failure = 5,
}

const headerLength = 5
/**
 * The time-out of calls before the first connection, in milliseconds: a busy host starts slowly.
 */
const firstConnectTimeout = 60_000
/** The time-out of calls while a lost connection is restored. */
const reconnectTimeout = 5_000

const utf8 = new TextEncoder()
const text = new TextDecoder('utf-8', { fatal: true })

interface Call {
  resolve(message: Uint8Array | null): void
  reject(error: Error): void
}

export class FramedLink implements HostLink {
  private readonly handlers = new Map<string, MessageHandler>()
  private readonly calls = new Map<number, Call>()
  /** The queue of calls that were made without a connection. */
  private readonly unsent = new Map<number, Uint8Array<ArrayBuffer>>()
  /** Null while there is no connection. */
  private transmit: ((frame: Uint8Array<ArrayBuffer>) => void) | null = null
  private lastCall = 0
  private hasConnected = false

  send(channel: string, message: Uint8Array | null): Promise<Uint8Array | null> {
    return new Promise((resolve, reject) => {
      const id = ++this.lastCall
      const frame = callFrame(id, channel, message)
      this.calls.set(id, { resolve, reject })
      if (this.transmit) this.transmit(frame)
      else {
        this.unsent.set(id, frame)
        const giveUp = () => {
          if (this.unsent.delete(id))
            this.fail(id, `there was no connection for a message on "${channel}"`)
        }
        setTimeout(giveUp, this.hasConnected ? reconnectTimeout : firstConnectTimeout)
      }
    })
  }

  setHandler(channel: string, handler: MessageHandler | null): void {
    if (handler) this.handlers.set(channel, handler)
    else this.handlers.delete(channel)
  }

  /** Connected: `transmit` sends the queued frames, and all later ones. */
  connect(transmit: (frame: Uint8Array<ArrayBuffer>) => void): void {
    this.transmit = transmit
    this.hasConnected = true
    const waiting = [...this.unsent.values()]
    this.unsent.clear()
    waiting.forEach(transmit)
  }

  /** Disconnected: pending calls fail. The other end may or may not have carried them out. */
  disconnect(): void {
    this.transmit = null
    for (const id of this.calls.keys()) {
      if (!this.unsent.has(id)) this.fail(id, 'the link broke before the answer came')
    }
  }

  /** Handles a frame of the other end. Throws for a malformed one, which has no effect. */
  receive(frame: Uint8Array): void {
    if (frame.length < headerLength) throw new RangeError('the frame is cut short')
    const kind = frame[0]
    const id = new DataView(frame.buffer, frame.byteOffset).getUint32(1, true)
    const rest = frame.subarray(headerLength)
    switch (kind) {
      case Kind.Call:
      case Kind.BareCall: {
        const nameEnd = 1 + (rest[0] ?? 0)
        if (rest.length < nameEnd) throw new RangeError('the frame is cut short')
        const channel = text.decode(rest.subarray(1, nameEnd))
        void this.answer(id, channel, kind === Kind.Call ? rest.subarray(nameEnd) : null)
        return
      }
      case Kind.Answer:
        this.take(id)?.resolve(rest)
        return
      case Kind.BareAnswer:
        this.take(id)?.resolve(null)
        return
      case Kind.Failure:
        this.take(id)?.reject(new Error(text.decode(rest)))
        return
      default:
        throw new RangeError(`a frame of an unknown kind (${kind})`)
    }
  }

  private async answer(id: number, channel: string, message: Uint8Array | null): Promise<void> {
    let frame: Uint8Array<ArrayBuffer>
    try {
      const answer = (await this.handlers.get(channel)?.(message)) ?? null
      frame = answer ? newFrame(Kind.Answer, id, answer) : newFrame(Kind.BareAnswer, id)
    } catch (error) {
      frame = newFrame(Kind.Failure, id, utf8.encode(String(error)))
    }
    this.transmit?.(frame)
  }

  private fail(id: number, reason: string): void {
    this.take(id)?.reject(new LinkBrokenError(reason))
  }

  private take(id: number): Call | undefined {
    const call = this.calls.get(id)
    this.calls.delete(id)
    return call
  }
}

function callFrame(id: number, channel: string, message: Uint8Array | null) {
  const name = utf8.encode(channel)
  if (name.length > 255) throw new RangeError('the name of the channel is too long')
  return message
    ? newFrame(Kind.Call, id, Uint8Array.of(name.length), name, message)
    : newFrame(Kind.BareCall, id, Uint8Array.of(name.length), name)
}

function newFrame(kind: Kind, id: number, ...parts: readonly Uint8Array[]) {
  const length = parts.reduce((sum, part) => sum + part.length, headerLength)
  const frame = new Uint8Array(length)
  frame[0] = kind
  new DataView(frame.buffer).setUint32(1, id, true)
  let position = headerLength
  for (const part of parts) {
    frame.set(part, position)
    position += part.length
  }
  return frame
}
