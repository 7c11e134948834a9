/** Sends the phone's screen to the browsers that watch it. */

import { whenClosed } from '#packages/q_debug_tools/src/webserver/closed_sockets.ts'
import { closeSocket, sendSocketMessage } from '#platform/sockets.ts'

export const boundary = 'boundaryaaaaaxiba'

type Form = (picture: Uint8Array) => Uint8Array

/** A part of an MJPEG stream. */
export const asPart: Form = (picture) =>
  between(
    `--${boundary}\r\nContent-Type: image/jpeg\r\nContent-Length: ${picture.length}\r\n\r\n`,
    picture,
    '\r\n\r\n',
  )

/** A message that begins with the length of the picture, in capital hexadecimal digits. */
export const asMessage: Form = (picture) =>
  between(`${picture.length.toString(16).toUpperCase()}\r\n`, picture, '\r\n')

export class PreviewViewers {
  private readonly viewers = new Map<string, Form>()
  /** Back pressure: while a picture is being sent to a viewer, the next ones are skipped. */
  private readonly busy = new Set<string>()

  /** `onEmpty` is called when the last viewer has left. */
  constructor(private readonly onEmpty: () => void) {}

  get isEmpty(): boolean {
    return this.viewers.size === 0
  }

  add(socket: string, form: Form): void {
    this.viewers.set(socket, form)
    whenClosed(socket, () => {
      if (this.viewers.delete(socket) && this.isEmpty) this.onEmpty()
    })
  }

  dismiss(): void {
    for (const socket of this.viewers.keys()) closeSocket(socket).catch(() => {})
    this.viewers.clear()
  }

  show(picture: Uint8Array): void {
    if (!picture.length) return
    for (const [socket, form] of this.viewers) this.send(socket, form, picture)
  }

  greet(socket: string, picture: Uint8Array): void {
    const form = this.viewers.get(socket)
    if (form) this.send(socket, form, picture)
  }

  private send(socket: string, form: Form, picture: Uint8Array): void {
    if (this.busy.has(socket)) return
    this.busy.add(socket)
    sendSocketMessage(socket, form(picture))
      .catch(() => {}) // a closed socket is reported elsewhere
      .finally(() => this.busy.delete(socket))
  }
}

const encoder = new TextEncoder()

const between = (before: string, bytes: Uint8Array, after: string) =>
  joined([encoder.encode(before), bytes, encoder.encode(after)])

export function joined(parts: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const whole = new Uint8Array(parts.reduce((sum, { length }) => sum + length, 0))
  let end = 0
  for (const part of parts) {
    whole.set(part, end)
    end += part.length
  }
  return whole
}
