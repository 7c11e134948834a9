/** How smoothly one page has been drawn. Times are milliseconds. */

import { Histogram, Statistics } from '#packages/bq_bucket_compute/index.ts'
import type { FrameTiming } from '#toolkit/frame_timings.ts'

const histogramRanges = [
  { start: 0, end: 40, step: 4 },
  { start: 40, end: 280, step: 8 },
  { start: 280, end: 1000, step: 16 },
  { start: 1000, end: 3048, step: 128 },
]

export class FrameRecorder {
  /** How long the frames stood on the screen, which is longer than the work for them. */
  shownTime = 0
  private missedFrames = 0
  private readonly spans = new Statistics()
  private readonly histogram = new Histogram(histogramRanges)

  constructor(private readonly refreshRate: number) {}

  add({ start, end }: FrameTiming): void {
    const span = end - start
    const wholeSpan = Math.floor(span)
    this.shownTime += Math.max(span, 1000 / this.refreshRate)
    this.missedFrames += Math.floor((wholeSpan * this.refreshRate) / 1000)
    this.spans.add(span)
    // The lowest bucket begins above 0.
    this.histogram.add(Math.max(1, wholeSpan))
  }

  report(scene: string): object {
    const { count, avg, max, min, variance } = this.spans
    const slots = count + this.missedFrames
    return {
      Scene: scene,
      RefreshRate: this.refreshRate,
      TotalFrameCount: count,
      JankyFrameCount: this.missedFrames,
      // A browser does not tell how it divides this time between the page and the screen.
      FrameDuration: { avg, max, min, variance, count },
      FPS: (count * this.refreshRate) / slots,
      JankyFrameRate: this.missedFrames / slots,
      key: 'vela_perf_fps',
      histogram: Object.fromEntries(
        this.histogram.buckets.map(({ lower, upper, count }) => [`${lower},${upper}`, count]),
      ),
    }
  }
}
