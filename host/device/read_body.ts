/** Reads bodies up to a size limit, against decompression bombs. */

const largestBody = 64 * 1024 ** 2

export class BodyTooLargeError extends RangeError {
  constructor(largest: number) {
    super(`the body has more than ${largest} bytes`)
  }
}

/** Into memory. */
export async function readBody(
  source: AsyncIterable<Uint8Array>,
  largest?: number,
): Promise<Uint8Array> {
  const chunks: Uint8Array[] = []
  for await (const chunk of limitBody(source, largest)) chunks.push(chunk)
  return Buffer.concat(chunks)
}

/** The same stream, which fails beyond the limit. */
export async function* limitBody(
  source: AsyncIterable<Uint8Array>,
  largest = largestBody,
): AsyncIterable<Uint8Array> {
  let length = 0
  for await (const chunk of source) {
    length += chunk.length
    if (length > largest) throw new BodyTooLargeError(largest)
    yield chunk
  }
}
