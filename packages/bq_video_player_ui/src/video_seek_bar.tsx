/** Shows where a film stands, and lets the user put it elsewhere. All positions are milliseconds. */

import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { ProgressMotion } from '#packages/bq_video_player_ui/src/progress_motion.ts'
import { usePlayerValue } from '#packages/bq_video_player_ui/src/use_player_value.ts'
import type { VideoPlayerDelegate } from '#packages/bq_video_player_ui/src/video_player_delegate.ts'
import styles from '#packages/bq_video_player_ui/src/video_seek_bar.module.css'
import { formatMilliseconds } from '#toolkit/format_milliseconds.ts'
import { type GestureHandlers, type GesturePoint, useGestures } from '#toolkit/gestures.ts'

interface VideoSeekBarProps {
  delegate: VideoPlayerDelegate
  /** In landscape: its left end is at the top of the screen. */
  isTurned: boolean
  /**
   * Each change calls these in order: the start once, `onChanged` for each position, then the end
   * once. Taps and keys follow it too.
   */
  onChangeStart: () => void
  onChanged: (position: number) => void
  onChangeEnd: () => void
}

const keyStep = 5000
/** Milliseconds after which a finger that has not moved holds the thumb. */
const restTime = 200

export function VideoSeekBar({
  delegate,
  isTurned,
  onChangeStart,
  onChanged,
  onChangeEnd,
}: VideoSeekBarProps) {
  const rail = useRef<HTMLDivElement>(null)
  const played = useRef<HTMLDivElement>(null)
  const thumb = useRef<HTMLDivElement>(null)
  const motion = useRef<ProgressMotion>(null)
  // The length of the rail in CSS pixels, measured anew at each grab. It is never 0, since `drag`
  // divides by it.
  const width = useRef(1)
  const duration = usePlayerValue(delegate, (value) => value.duration ?? 0)
  const second = usePlayerValue(delegate, (value) => Math.floor(value.position / 1000))
  // The second under the finger, or null while nobody holds the thumb.
  const [heldSecond, setHeldSecond] = useState<number | null>(null)

  useEffect(() => {
    if (!played.current || !thumb.current) return
    const current = new ProgressMotion(played.current, thumb.current)
    motion.current = current
    // Draws the present state at once, as a paused film may not report a change for a long time.
    current.onValue(delegate.value.value)
    const leave = delegate.value.listen((value) => current.onValue(value))
    return () => {
      leave()
      current.stop()
    }
  }, [delegate])

  // Keeps the position within the film. With 5000 ms and a rail of 300 pixels, a finger at 195
  // asks for 3250 ms: the thumb is held at 0.65 and the label shows second 3. While the duration
  // is unknown, everything ends at 0.
  const put = (position: number) => {
    const place = Math.max(0, Math.min(position, duration))
    motion.current?.hold(duration > 0 ? place / duration : 0)
    setHeldSecond(Math.floor(place / 1000))
    onChanged(place)
  }
  const drag = ({ x, y }: GesturePoint) => put(((isTurned ? y : x) / width.current) * duration)
  const grab = (at: GesturePoint) => {
    // `clientWidth` ignores CSS transforms, so it stays the length of the rail even when the stage
    // is turned.
    width.current = rail.current?.clientWidth || 1
    onChangeStart()
    drag(at)
  }
  const letGo = () => {
    setHeldSecond(null)
    onChangeEnd()
    // Comes last, so that the motion takes up the player's value as it is after `onChangeEnd`.
    motion.current?.release(delegate.value.value)
  }
  const hold: GestureHandlers = { onStart: grab, onMove: drag, onEnd: letGo }
  const onTap = (at: GesturePoint) => {
    grab(at)
    letGo()
  }

  const onKeyDown = (event: KeyboardEvent) => {
    const { position } = delegate.value.value
    // Places may lie outside the film, since `put` limits them: from 2000 ms the left arrow asks
    // for -3000 and gets 0.
    const places: Record<string, number> = {
      ArrowLeft: position - keyStep,
      ArrowRight: position + keyStep,
      Home: 0,
      End: duration,
    }
    const place = places[event.key]
    // Other keys, such as Tab, keep their usual effect.
    if (place === undefined) return
    event.preventDefault()
    onChangeStart()
    put(place)
    letGo()
  }

  // `??` and not `||`, because a thumb held at second 0 is a real place.
  const shownSecond = heldSecond ?? second
  return (
    <div className={styles.seekBar}>
      <time>{formatMilliseconds(shownSecond * 1000)}</time>
      <div
        ref={useGestures({
          longPress: { ...hold, after: restTime },
          // A swipe across the bar is for the page: it scrolls, or turns to another film.
          pan: { ...hold, axis: isTurned ? 'y' : 'x' },
          onTap,
        })}
        className={styles.slider}
        role="slider"
        tabIndex={0}
        aria-label="播放进度"
        aria-valuemin={0}
        aria-valuemax={Math.floor(duration / 1000)}
        aria-valuenow={shownSecond}
        aria-valuetext={formatMilliseconds(shownSecond * 1000)}
        onKeyDown={onKeyDown}
      >
        <div ref={rail} className={styles.rail}>
          <div ref={played} className={styles.played} />
          <div ref={thumb} className={styles.thumb} />
        </div>
      </div>
      <time>{formatMilliseconds(duration)}</time>
    </div>
  )
}
