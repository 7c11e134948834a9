/** A slider from 0 to a maximum. A press anywhere moves the thumb there at once. */

import { type KeyboardEvent, useLayoutEffect, useReducer, useRef } from 'react'
import styles from '#app/widgets/seekbar/seekbar.module.css'
import { type GestureHandlers, useGestures } from '#toolkit/gestures.ts'

interface SeekBarProps {
  /** The accessible name. */
  label: string
  max: number
  /** The owner's value. While the user drags, the thumb follows the finger instead. */
  value: number
  /** The value as screen readers say it, if not as a number. */
  valueText?: string
  onValueChanged: (value: number) => void
  /** Called at the end of a tap, a drag or a key press. */
  onValueChangeEnd?: (value: number) => void
  progressHeight: number
  backgroundColor: string
  progressColor: string
  indicatorRadius: number
  indicatorColor: string
  /** A ring around the thumb, in place of the dot in its middle. */
  indicatorBorderColor?: string
  /** A recommended value, marked with a dot; 0 for none. */
  recommendValue?: number
  /**
   * The number of sections. Above 1, ticks with speed labels are drawn, and the thumb snaps to
   * them.
   */
  sectionCount?: number
  /** The least height of the touch target, which is never lower than the thumb. */
  tapRangeMinHeight?: number
}

export function SeekBar({
  label,
  max,
  value,
  valueText,
  onValueChanged,
  onValueChangeEnd,
  progressHeight,
  backgroundColor,
  progressColor,
  indicatorRadius,
  indicatorColor,
  indicatorBorderColor,
  recommendValue = 0,
  sectionCount = 1,
  tapRangeMinHeight = 0,
}: SeekBarProps) {
  const face = useRef<HTMLDivElement>(null)
  const width = useRef(1)
  const held = useRef<number | null>(null)
  const [, redraw] = useReducer((count: number) => count + 1, 0)

  const place = (at: number) => {
    const progress = max > 0 ? Math.max(0, Math.min(at / max, 1)) : 0
    face.current?.style.setProperty('--progress', String(progress))
  }
  useLayoutEffect(() => {
    if (held.current === null) place(value)
  })

  const drag = ({ x }: { x: number }) => {
    held.current = Math.max(0, Math.min(x / width.current, 1)) * max
    place(held.current)
    onValueChanged(held.current)
  }
  const grab = (at: { x: number }) => {
    width.current = face.current?.clientWidth || 1
    drag(at)
  }
  const rest = (at: number) => {
    held.current = null
    const nearestTick = Math.round((at / max) * sectionCount)
    const last = sectionCount > 1 ? (nearestTick * max) / sectionCount : at
    onValueChanged(last)
    onValueChangeEnd?.(last)
    // Returns the thumb to the owner's value, even if that value has not changed.
    redraw()
  }
  const letGo = () => rest(held.current ?? value)
  const hold: GestureHandlers = { onStart: grab, onMove: drag, onEnd: letGo }
  const tap = (at: { x: number }) => {
    grab(at)
    letGo()
  }

  const onKeyDown = (event: KeyboardEvent) => {
    const step = max / (sectionCount > 1 ? sectionCount : 100)
    const keys: Record<string, number> = {
      ArrowLeft: value - step,
      ArrowDown: value - step,
      ArrowRight: value + step,
      ArrowUp: value + step,
      Home: 0,
      End: max,
    }
    const next = keys[event.key]
    if (next === undefined) return
    event.preventDefault()
    rest(Math.max(0, Math.min(next, max)))
  }

  return (
    <div
      // A press grabs the thumb at once. A pan does where the finger moves before that timer fires.
      ref={useGestures({ longPress: { ...hold, after: 0 }, pan: hold, onTap: tap })}
      className={styles.bar}
      style={{ height: Math.max(tapRangeMinHeight, indicatorRadius * 2) }}
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={max}
      aria-valuenow={value}
      aria-valuetext={valueText}
      onKeyDown={onKeyDown}
    >
      <div ref={face} className={styles.face}>
        <Track color={backgroundColor} height={progressHeight} sectionCount={sectionCount} />
        <div className={styles.passed}>
          <Track color={progressColor} height={progressHeight} sectionCount={sectionCount} />
        </div>
        {sectionCount > 1 && <SpeedLabels />}
        {recommendValue > 0 && (
          <span
            className={styles.recommended}
            style={{ left: `${(recommendValue / max) * 100}%` }}
          />
        )}
        <span
          className={styles.thumb}
          data-ring={indicatorBorderColor && true}
          style={{
            width: indicatorRadius * 2,
            height: indicatorRadius * 2,
            background: indicatorColor,
            outlineColor: indicatorBorderColor,
          }}
        />
      </div>
    </div>
  )
}

function Track({
  color,
  height,
  sectionCount,
}: {
  color: string
  height: number
  sectionCount: number
}) {
  return (
    <>
      <div className={styles.track} style={{ height, background: color }} />
      {sectionCount > 1 &&
        Array.from({ length: sectionCount + 1 }, (_, tick) => (
          <span
            // biome-ignore lint/suspicious/noArrayIndexKey: ticks differ only by their position
            key={tick}
            className={styles.tick}
            style={{
              left: `${(tick / sectionCount) * 100}%`,
              height: tick % 5 === 0 ? 8 : 4,
              background: color,
            }}
          />
        ))}
    </>
  )
}

/** The speed labels, and how many pixels before its tick each of them begins. */
const speeds = { '0.2X': 12, '1X': 6, '2X': 7, '3X': 8, '4X': 7 }

function SpeedLabels() {
  return Object.entries(speeds).map(([speed, indent], index) => (
    <span
      key={speed}
      className={styles.speed}
      style={{ left: `calc(${index * 25}% - ${indent}px)` }}
    >
      {speed}
    </span>
  ))
}
