/** Keeps what is read of a file at first: its head is needed twice, and phones are slow to read. */

import type { ReadBytes } from '#host/engine/media/edit_list.ts'

export class FirstReads {
  private pieces: { readonly start: number; readonly bytes: Uint8Array }[] | null = []

  constructor(private readonly readFile: ReadBytes) {}

  readonly read: ReadBytes = async (start, end) => {
    const bytes = await this.readFile(start, end)
    this.pieces?.push({ start, bytes })
    return bytes
  }

  readonly readAgain: ReadBytes = async (start, end) => {
    const piece = this.pieces?.find(
      (one) => one.start <= start && end <= one.start + one.bytes.length,
    )
    return (
      piece?.bytes.subarray(start - piece.start, end - piece.start) ?? this.readFile(start, end)
    )
  }

  /** Frees what was kept, and keeps nothing more. */
  forget(): void {
    this.pieces = null
  }
}
