/** An LRU cache with a limit in bytes. */
export class ByteCache {
  /**
   * In the order of use, the oldest first, since a Map iterates in the order of insertion.
   */
  private readonly entries = new Map<string, Uint8Array>()
  private size = 0

  constructor(private readonly capacity: number) {}

  get(key: string): Uint8Array | undefined {
    const bytes = this.entries.get(key)
    // Moves the entry to the end; the size stays the same.
    if (bytes) this.set(key, bytes)
    return bytes
  }

  set(key: string, bytes: Uint8Array): void {
    this.delete(key)
    this.entries.set(key, bytes)
    this.size += bytes.length
    // An entry larger than the capacity goes too, after all the others.
    for (const oldest of this.entries.keys()) {
      if (this.size <= this.capacity) return
      this.delete(oldest)
    }
  }

  private delete(key: string): void {
    this.size -= this.entries.get(key)?.length ?? 0
    this.entries.delete(key)
  }
}
