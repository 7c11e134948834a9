/** A frame that a browser has sent. */
export interface WsMessage {
  readonly module: string | undefined
  readonly cmd: number
  readonly type: string
  readonly data: Uint8Array | undefined
}

/** Throws if the message is no valid frame. */
export function readWsMessage(message: string | Uint8Array): WsMessage {
  if (typeof message !== 'string') throw new TypeError('the message is no text')
  // Text that is no JSON throws here. The defaults cover only absent fields: a `cmd` of null stays
  // null and fails the integer check.
  const { module, cmd = 0, type = '', data } = JSON.parse(message)
  if (!Number.isInteger(cmd)) throw new TypeError(`"cmd" is ${cmd}`)
  for (const [name, value] of Object.entries({ module, type, data })) {
    if (value !== undefined && value !== null && typeof value !== 'string') {
      throw new TypeError(`"${name}" is no text`)
    }
  }
  // A null `module` or `type` counts as absent, as the check above lets null pass.
  return { module: module ?? undefined, cmd, type: type ?? '', data: bytesOf(type ?? '', data) }
}

function bytesOf(type: string, data: string | null | undefined): Uint8Array | undefined {
  if (data === null || data === undefined) return undefined
  // Parameters may follow the type, so "application/octet-stream; a=1" is binary, but
  // "application/octet-streams" is not.
  const isBinary = /^application\/octet-stream\s*(;|$)/i.test(type)
  if (!isBinary) return new TextEncoder().encode(data)
  // `atob` gives one character per byte, with codes from 0 to 255, and throws on text that is no
  // Base64.
  return Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0))
}
