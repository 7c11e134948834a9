/**
 * Some cameras write the colours of a film into a box that lacks its last byte, the range of the
 * values. Players take it all the same, while our reader of films fails.
 */

const size = 18
const start = [0, 0, 0, size, ...new TextEncoder().encode('colrnclx')]

/** Turns such boxes into those of the older kind "nclc", which have no such byte. */
export function mendColourBoxes(bytes: Uint8Array): Uint8Array {
  for (let at = bytes.indexOf(size); at >= 0; at = bytes.indexOf(size, at + 1)) {
    const box = at - 3
    if (box >= 0 && start.every((byte, index) => bytes[box + index] === byte)) {
      bytes[box + start.length - 1] = 'c'.charCodeAt(0)
    }
  }
  return bytes
}
