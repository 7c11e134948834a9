/**
 * Turns pictures upright in the form in which decoders give them. Phones keep most of their films
 * lying on the side, and a canvas, which turns every picture into colours and back, takes five
 * times as long.
 */

/**
 * Gives a function that makes an upright copy of a frame, one at a time. The frames must have the
 * format I420 and sides that are multiples of 8.
 */
export function frameTurner() {
  // Fresh memory for each frame would take longer than turning it.
  let lying = new Uint8Array()
  let upright = new Uint8Array()

  return async (frame: VideoFrame, clockwise: number): Promise<VideoFrame> => {
    const { width, height } = frame.visibleRect ?? { width: 0, height: 0 }
    const size = (width * height * 3) / 2
    if (lying.length !== size) [lying, upright] = [new Uint8Array(size), new Uint8Array(size)]
    await frame.copyTo(lying)
    const quarter = clockwise % 180 !== 0
    let start = 0
    for (const part of [1, 2, 2]) {
      const end = start + (width * height) / part ** 2
      const [from, to] = [lying.subarray(start, end), upright.subarray(start, end)]
      if (quarter) turnQuarter(from, width / part, to, clockwise === 90)
      else to.set(from.reverse())
      start = end
    }
    return new VideoFrame(upright, {
      format: 'I420',
      codedWidth: quarter ? height : width,
      codedHeight: quarter ? width : height,
      timestamp: frame.timestamp,
      colorSpace: frame.colorSpace.toJSON(),
    })
  }
}

/**
 * Copies a plane turned by a quarter, clockwise or the other way. It moves squares of 4 × 4 bytes,
 * a row of four at a time, so both sides of the plane must be multiples of 4.
 */
export function turnQuarter(
  plane: Uint8Array,
  width: number,
  turned: Uint8Array,
  clockwise: boolean,
): void {
  const from = new Uint32Array(plane.buffer, plane.byteOffset, plane.length / 4)
  const to = new Uint32Array(turned.buffer, turned.byteOffset, turned.length / 4)
  const across = width / 4
  const down = plane.length / width / 4
  // Either way the square is mirrored along its diagonal: its rows are read from below, or written
  // from below.
  const nextRow = clockwise ? -across : across
  const nextColumn = clockwise ? down : -down
  // Narrow strips, so that what is written to stays in the processor's nearest memory.
  for (let strip = 0; strip < across; strip += 16) {
    const end = Math.min(across, strip + 16)
    for (let row = 0; row < down; row++) {
      for (let column = strip; column < end; column++) {
        const source = (row * 4 + (clockwise ? 3 : 0)) * across + column
        const a = from[source] ?? 0
        const b = from[source + nextRow] ?? 0
        const c = from[source + nextRow * 2] ?? 0
        const d = from[source + nextRow * 3] ?? 0
        // Pairs of bytes change places first, then pairs of pairs.
        const ab = (a & 0x00ff00ff) | ((b & 0x00ff00ff) << 8)
        const abNext = ((a >>> 8) & 0x00ff00ff) | (b & 0xff00ff00)
        const cd = (c & 0x00ff00ff) | ((d & 0x00ff00ff) << 8)
        const cdNext = ((c >>> 8) & 0x00ff00ff) | (d & 0xff00ff00)
        const target = clockwise
          ? column * 4 * down + down - 1 - row
          : (width - 1 - column * 4) * down + row
        to[target] = (ab & 0xffff) | (cd << 16)
        to[target + nextColumn] = (abNext & 0xffff) | (cdNext << 16)
        to[target + nextColumn * 2] = (ab >>> 16) | (cd & 0xffff0000)
        to[target + nextColumn * 3] = (abNext >>> 16) | (cdNext & 0xffff0000)
      }
    }
  }
}
