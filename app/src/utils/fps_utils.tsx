/** A frame rate (FPS) counter over the app, for developers. */

import { useEffect, useState } from 'react'
import { bufferTime } from 'rxjs'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import styles from '#app/utils/fps_utils.module.css'
import { deviceInfo } from '#platform/device_info.ts'
import { frameTimings } from '#toolkit/frame_timings.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Null while no counter is open. `showFpsViewer` opens an overlay only then, so calling it twice
 * leaves one counter.
 */
let viewer: OverlayHandle | null = null
/** The milliseconds between two frames of the screen. */
let frameInterval = 1000 / 60

export const isFpsViewerShown = new Notifier(false)

export function showFpsViewer(): void {
  viewer ??= overlays.open(<FpsViewer />, { floating: true })
  isFpsViewerShown.value = true
}

export function hideFpsViewer(): void {
  viewer?.close()
  viewer = null
  isFpsViewerShown.value = false
}

/** At most 60. A frame takes one slot, and one more for each refresh that it has missed. */
export function framesPerSecond(spans: readonly number[], interval: number): number {
  // With an interval of 16.7, a span of 10 takes one slot and a span of 40 takes floor(2.4) + 1 =
  // 3, so the two give 2 * 60 / 4 = 30. No spans at all would give 0 / 0, which is NaN.
  const slots = spans.reduce((sum, span) => sum + Math.floor(span / interval) + 1, 0)
  return (spans.length * 60) / slots
}

function FpsViewer() {
  const [rate, setRate] = useState<number>()
  const longPress = useGestures({ longPress: { onStart: hideFpsViewer } })

  useEffect(() => {
    unawaited(readFrameInterval(), 'asking for the refresh rate')
    let spans: number[] = []
    const measuring = frameTimings.pipe(bufferTime(500)).subscribe((timings) => {
      // `bufferTime` also emits empty batches. The last 59 spans stay, so the rate stands still
      // while nothing is drawn.
      spans = [...spans, ...timings.map(({ start, end }) => end - start)].slice(-59)
      if (spans.length > 0) setRate(framesPerSecond(spans, frameInterval))
    })
    return () => measuring.unsubscribe()
  }, [])

  return (
    <div ref={longPress} className={styles.label}>
      {rate === undefined ? '加载中...' : `FPS: ${rate.toFixed(1)}`}
    </div>
  )
}

async function readFrameInterval(): Promise<void> {
  // The interval keeps its default of a sixtieth of a second here.
  if (deviceInfo().platform === 'ios') return
  const { value: rate } = await platformApiChannelApi.getRefreshRate()
  console.log(`the current phone rate is ${rate}`)
  // Shared by the module and read at each batch, so an answer that comes after measuring has begun
  // counts from the next batch on.
  frameInterval = 1000 / rate
}
