/*
 * Draws a row of buttons, one for each voice, and reports taps to its parent. It keeps no
 * selection of its own: the parent passes the id back in, and a changed index makes the effect
 * scroll the row.
 */
import { useEffect, useRef } from 'react'
import styles from '#app/pages/video_editor/panels/sound/voice_strip.module.css'
import { whines } from '#app/pages/video_editor/panels/sound/whine.ts'
import { centreInRow } from '#toolkit/smooth_scroll.ts'

interface VoiceStripProps {
  /** The selected voice. Unknown ids select the original voice. */
  readonly changerId: number
  readonly onChoose: (changerId: number) => void
}

/** The voices of the voice changer. The selected one is scrolled to the middle. */
export function VoiceStrip({ changerId, onChoose }: VoiceStripProps) {
  const strip = useRef<HTMLDivElement>(null)
  // A ref rather than state, since changing it must not cause another render.
  const isOpening = useRef(true)
  // `findIndex` gives -1 for an unknown id, which `Math.max` turns into 0, the index of the first
  // voice.
  const chosen = Math.max(
    0,
    whines.findIndex((voice) => voice.changerId === changerId),
  )
  useEffect(() => {
    // Jumps to the selected voice on the first run, and glides on later changes.
    const behavior = isOpening.current ? 'instant' : 'smooth'
    isOpening.current = false
    centreInRow(strip.current, strip.current?.children[chosen], behavior)
  }, [chosen])
  return (
    <div className={styles.strip} ref={strip}>
      {whines.map((voice, index) => (
        <button
          type="button"
          key={voice.changerId}
          aria-pressed={index === chosen}
          onClick={() => onChoose(voice.changerId)}
        >
          {voice.name}
        </button>
      ))}
    </div>
  )
}
