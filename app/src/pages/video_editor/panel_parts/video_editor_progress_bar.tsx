/**
 * The slider of the editor's panels. Only its thumb can be dragged, and keeps its distance to the
 * finger.
 */

import { type CSSProperties, type KeyboardEvent, useRef } from 'react'
import styles from '#app/pages/video_editor/panel_parts/video_editor_progress_bar.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { type GesturePoint, useGestures } from '#toolkit/gestures.ts'

interface VideoEditorProgressBarProps {
  /** The accessible name. */
  readonly label: string
  /** The owner's value, from 0 to 1. */
  readonly progress: number
  /** The number that is shown beside the slider; screen readers say it. */
  readonly shown: number
  /** The number that is shown at the maximum. */
  readonly shownRange?: number
  readonly onProgress: (progress: number) => void
  /**
   * In pixels. By default the slider fills its parent. If higher than wide, its maximum is at the
   * top.
   */
  readonly width?: number
  readonly height: number
  /** `normal` is a thin line, `round` a wedge that gets thicker towards the maximum. */
  readonly barStyle?: 'normal' | 'round'
  /** Pixels by which the wedge is thinner than the slider. */
  readonly painterOffset?: number
  readonly activeTrackColor?: string
  readonly minProgress?: number
}

const kThumb = 20

export function VideoEditorProgressBar({
  label,
  progress,
  shown,
  shownRange = 100,
  onProgress,
  width,
  height,
  barStyle = 'normal',
  painterOffset = 4,
  activeTrackColor = 'var(--color-blue)',
  minProgress = 0,
}: VideoEditorProgressBarProps) {
  const isUpright = width !== undefined && height > width
  const bar = useRef<HTMLDivElement>(null)
  const held = useRef({ at: 0, progress: 0, way: 1 })

  const report = (wanted: number) => {
    const next = Math.min(Math.max(wanted, minProgress), 1)
    if (next !== progress) onProgress(next)
  }
  const along = ({ clientX, clientY }: GesturePoint) => (isUpright ? -clientY : clientX)
  const thumb = useGestures({
    pan: {
      atOnce: true,
      onStart(at) {
        const { clientWidth = 0, clientHeight = 0 } = bar.current ?? {}
        const way = (isUpright ? clientHeight : clientWidth) - kThumb
        held.current = { at: along(at), progress, way }
      },
      onMove(at) {
        const { at: start, progress: before, way } = held.current
        report(before + (along(at) - start) / way)
      },
    },
  })
  const onKeyDown = (event: KeyboardEvent) => {
    const steps: Readonly<Record<string, number>> = {
      ArrowLeft: -0.01,
      ArrowDown: -0.01,
      ArrowRight: 0.01,
      ArrowUp: 0.01,
    }
    const step = steps[event.key]
    if (step === undefined) return
    event.preventDefault()
    report(progress + step)
  }
  const style = {
    width,
    height,
    '--progress': progress,
    '--active': activeTrackColor,
    '--thinner': `${painterOffset}px`,
  } as CSSProperties
  return (
    <div
      ref={bar}
      className={styles.bar}
      data-upright={isUpright || undefined}
      data-look={barStyle}
      style={style}
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={Math.round(minProgress * shownRange)}
      aria-valuemax={shownRange}
      aria-valuenow={shown}
      onKeyDown={onKeyDown}
    >
      <div className={styles.track} />
      <span className={styles.thumb} ref={thumb}>
        <img
          src={imgNoX('video_editor_progress_icon')}
          alt=""
          width={kThumb}
          height={kThumb}
          draggable={false}
        />
      </span>
    </div>
  )
}
