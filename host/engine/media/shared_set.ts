/** A set of strings that all workers of the media engine share. */

export class SharedSet {
  private readonly values = new Set<string>()
  private readonly others: BroadcastChannel

  /** `name`: that of the set. One that is made later learns what the others hold. */
  constructor(name: string) {
    this.others = new BroadcastChannel(name)
    this.others.onmessage = ({ data }: MessageEvent<readonly string[] | 'which?'>) => {
      if (data !== 'which?') for (const value of data) this.values.add(value)
      else if (this.values.size > 0) this.others.postMessage([...this.values])
    }
    this.others.postMessage('which?')
  }

  has(value: string): boolean {
    return this.values.has(value)
  }

  add(value: string): void {
    this.values.add(value)
    this.others.postMessage([value])
  }
}
