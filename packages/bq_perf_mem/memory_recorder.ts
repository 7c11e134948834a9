/** The memory that the app takes while one page is open: how much it is and how much it grows. */

import { Statistics } from '#packages/bq_bucket_compute/index.ts'
import type { MemorySize } from '#platform/performance_probes.ts'

export const durations = ['duration', 'requestArriveDuration', 'totalDuration'] as const

/** Sizes are in the host's own units, durations in milliseconds. */
export type MemorySample = Readonly<
  Partial<Record<MemorySize | 'totalMemorySize', number>> &
    Record<(typeof durations)[number], number>
>

export class MemoryRecorder {
  private count = 0
  private totalMemorySize: number | undefined
  private first: MemorySample | undefined
  private firstInSight: MemorySample | undefined
  private readonly actual = new NamedStatistics()
  private readonly hold = new NamedStatistics()
  private readonly activeHold = new NamedStatistics()
  private readonly durations = new NamedStatistics()

  constructor(
    private readonly scene: string,
    private readonly sizes: readonly MemorySize[],
  ) {}

  add(sample: MemorySample): void {
    this.count++
    this.totalMemorySize = sample.totalMemorySize
    this.first ??= sample
    this.firstInSight ??= sample
    for (const name of this.sizes) {
      const value = sample[name]
      if (value === undefined) continue
      this.actual.add(name, value)
      this.hold.add(name, Math.max(0, value - (this.first[name] ?? value)))
      this.activeHold.add(name, Math.max(0, value - (this.firstInSight[name] ?? value)))
    }
    for (const name of durations) this.durations.add(name, sample[name])
  }

  /** The user has left the page; after a return, `activeHold` starts from there. */
  leaveSight(): void {
    this.firstInSight = undefined
  }

  /** Nothing where no sample has come. */
  report(): object | undefined {
    if (this.count === 0) return undefined
    return {
      scene: this.scene,
      actual: this.actual.report(),
      hold: this.hold.report(),
      activeHold: this.activeHold.report(),
      totalMemorySize: this.totalMemorySize,
      count: this.count,
      ...this.durations.report(),
    }
  }
}

class NamedStatistics {
  private readonly byName = new Map<string, Statistics>()

  add(name: string, value: number): void {
    const statistics = this.byName.get(name) ?? new Statistics()
    this.byName.set(name, statistics)
    statistics.add(value)
  }

  report(): object {
    return Object.fromEntries(
      [...this.byName].map(([name, { min, max, avg, variance, count }]) => [
        name,
        { min, max, avg, variance, count },
      ]),
    )
  }
}
