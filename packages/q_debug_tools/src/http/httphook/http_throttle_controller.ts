/** Limits the bandwidth of captured traffic, and counts the bytes. */

import type { ThrottleConfig } from '#packages/q_debug_tools/contract.ts'
import { downRate, upRate } from '#packages/q_debug_tools/src/http/httphook/throttle_config.ts'
import { HttpFailure } from '#platform/http.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { steadyInterval } from '#toolkit/steady_interval.ts'

interface PassOptions {
  readonly signal?: AbortSignal | undefined
  /** Called with the number of bytes that have passed so far. */
  readonly onPassed?: ((done: number) => void) | undefined
}

/** A body in the queue. */
interface Task extends PassOptions {
  readonly length: number
  position: number
  end(failure?: unknown): void
}

/** Milliseconds. */
const tickTime = 50

/** One direction: a queue of bodies, which passes some bytes with each tick. */
class Lane {
  readonly total = new Notifier(0)
  private readonly tasks: Task[] = []
  private stopTicks: (() => void) | null = null

  /** `rate` returns bytes per millisecond; 0 is no limit. */
  constructor(private readonly rate: () => number) {}

  get isLimited(): boolean {
    return this.rate() > 0
  }

  /** Resolves when that many bytes may have passed; rejects when the request is cancelled. */
  async pass(length: number, { signal, onPassed }: PassOptions): Promise<void> {
    if (!this.isLimited) {
      this.total.value += length
      return
    }
    await new Promise<void>((resolve, reject) => {
      const cancel = () => task.end(new HttpFailure('cancelled', 'the request was cancelled'))
      const task: Task = {
        length,
        onPassed,
        position: 0,
        end: (failure) => {
          signal?.removeEventListener('abort', cancel)
          this.tasks.splice(this.tasks.indexOf(task), 1)
          if (failure) reject(failure)
          else resolve()
        },
      }
      this.tasks.push(task)
      if (signal?.aborted) return cancel()
      signal?.addEventListener('abort', cancel)
      this.stopTicks ??= steadyInterval(() => this.tick(), tickTime)
    })
  }

  private tick(): void {
    if (!this.tasks.length) {
      this.stopTicks?.()
      this.stopTicks = null
      return
    }
    const budget = this.isLimited ? this.rate() * tickTime : Number.POSITIVE_INFINITY
    let left = budget
    let passed = 0
    while (left > 0) {
      const [task] = this.tasks
      if (!task) break
      if (task.position === task.length) {
        task.end()
        continue
      }
      const slice = Math.min(left, task.length - task.position)
      task.position += slice
      left -= slice
      passed += slice
      try {
        task.onPassed?.(task.position)
      } catch (error) {
        task.end(error)
      }
    }
    this.total.value += passed
  }
}

export class HttpThrottleController {
  static readonly instance = new HttpThrottleController()

  readonly throttle = new Notifier<ThrottleConfig>({
    limitUp: false,
    limitDown: false,
    upKb: 50,
    downKb: 50,
  })
  private readonly up = new Lane(() => upRate(this.throttle.value))
  private readonly down = new Lane(() => downRate(this.throttle.value))
  /** The number of bytes since the start, or since the last reset. */
  readonly totalUp = this.up.total
  readonly totalDown = this.down.total

  setLimitUpload(limitUp: boolean | null, upKb: number | null): void {
    this.throttle.value = { ...this.throttle.value, limitUp, upKb }
  }

  setLimitDownload(limitDown: boolean | null, downKb: number | null): void {
    this.throttle.value = { ...this.throttle.value, limitDown, downKb }
  }

  resetStatistics(): void {
    this.totalUp.value = 0
    this.totalDown.value = 0
  }

  isLimited(direction: 'send' | 'receive'): boolean {
    return (direction === 'send' ? this.up : this.down).isLimited
  }

  /** Delays a request's body of this length. */
  doUpTask(length: number, options: PassOptions = {}): Promise<void> {
    return this.up.pass(length, options)
  }

  /** Delays a reply's body of this length. */
  doDownTask(length: number, options: PassOptions = {}): Promise<void> {
    return this.down.pass(length, options)
  }
}
