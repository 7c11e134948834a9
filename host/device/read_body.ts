/**
 * Reads a body into memory, up to a largest size, since a small compressed body can decode to
 * gigabytes.
 */

export const largestBody = 64 * 1024 ** 2

export class BodyTooLargeError extends RangeError {
  constructor() {
    super(`the body has more than ${largestBody} bytes`)
  }
}

export async function readBody(source: AsyncIterable<Uint8Array>): Promise<Uint8Array> {
  const chunks: Uint8Array[] = []
  let length = 0
  for await (const chunk of source) {
    length += chunk.length
    if (length > largestBody) throw new BodyTooLargeError()
    chunks.push(chunk)
  }
  return Buffer.concat(chunks)
}
