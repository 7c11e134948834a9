/** A sliding window over a longer sound: buffers decoded pieces. */

import { type Stereo, silence } from '#host/engine/compositor/sound/stereo.ts'

interface Piece {
  readonly start: number
  readonly end: number
  readonly sound: Stereo
}

export class SoundWindow {
  private pieces: Piece[] = []

  /** Null while it is empty. */
  get end(): number | null {
    return this.pieces.at(-1)?.end ?? null
  }

  add(start: number, sound: Stereo): void {
    this.pieces.push({ start, end: start + sound[0].length, sound })
  }

  /** Silent where there is no piece. What lies before `start` is discarded. */
  take(start: number, end: number): Stereo {
    this.pieces = this.pieces.filter((piece) => piece.end > start || piece === this.pieces.at(-1))
    const taken = silence(end - start)
    for (const piece of this.pieces) {
      const from = Math.max(start, piece.start)
      const to = Math.min(end, piece.end)
      if (from >= to) continue
      const part = (side: Float32Array) => side.subarray(from - piece.start, to - piece.start)
      taken[0].set(part(piece.sound[0]), from - start)
      taken[1].set(part(piece.sound[1]), from - start)
    }
    return taken
  }
}
