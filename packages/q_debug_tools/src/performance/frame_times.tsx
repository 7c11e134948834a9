/**
 * A strip over the app with a bar for each frame. The height of a bar is the duration of the frame.
 */

import { useEffect, useRef } from 'react'
import styles from '#packages/q_debug_tools/src/performance/frame_times.module.css'
import { type FrameTiming, frameTimings } from '#toolkit/frame_timings.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'

export const areFrameTimesShown = new Notifier(false)
let shown: OverlayHandle | null = null

export function showFrameTimes(show: boolean): void {
  shown?.close()
  shown = show ? overlays.open(<FrameTimes />, { touchable: false }) : null
  areFrameTimesShown.value = show
}

/** The highest bar, in milliseconds and in pixels of the strip. */
const highest = 50
const smooth = 1000 / 60
const width = 360
const barWidth = 2

function FrameTimes() {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    const context = canvas.current?.getContext('2d')
    if (!context) return
    let x = 0
    const drawing = frameTimings.subscribe((timing) => {
      drawBar(context, x, timing)
      x = (x + barWidth) % width
    })
    return () => drawing.unsubscribe()
  }, [])
  return (
    <canvas
      ref={canvas}
      className={styles.strip}
      width={width}
      height={highest}
      aria-label="帧耗时"
    />
  )
}

/** Draws a bar over the oldest one, with a gap after it, so that the other bars need no redraw. */
function drawBar(context: CanvasRenderingContext2D, x: number, { start, end }: FrameTiming) {
  const height = Math.max(1, Math.min(end - start, highest))
  context.clearRect(x, 0, barWidth * 8, highest)
  context.fillStyle = end - start > smooth ? '#f44336' : '#4caf50'
  context.fillRect(x, highest - height, barWidth - 0.5, height)
  context.fillStyle = '#fff'
  context.fillRect(x, highest - smooth, barWidth, 0.5)
}
