/*
 * Turns a long press into one callback at its start and one at its end, and treats a window that
 * loses focus, a hidden page or a paused app as an end too. These listeners stay for as long as
 * the button is mounted, held or not, so onRelease can come without a press and more than once.
 */
import { useEffect, useEffectEvent } from 'react'
import styles from '#app/pages/video_editor/panels/record/record_button.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { useGestures } from '#toolkit/gestures.ts'

interface RecordButtonProps {
  readonly isRecording: boolean
  readonly onPress: () => void
  /** Also called when the app is hidden during a press. */
  readonly onRelease: () => void
}

/** The button that records while it is held. */
export function RecordButton({ isRecording, onPress, onRelease }: RecordButtonProps) {
  const hold = useGestures({ longPress: { onStart: onPress, onEnd: onRelease } })
  // Calls the onRelease of the latest render, so the effect can subscribe once, on mount, and
  // still not call an outdated one.
  const release = useEffectEvent(onRelease)
  useEffect(() => {
    const leave = new AbortController()
    const { signal } = leave
    window.addEventListener('blur', () => release(), { signal })
    document.addEventListener('visibilitychange', () => document.hidden && release(), { signal })
    const ignoreState = appState.listen((state) => state === 'paused' && release())
    return () => {
      leave.abort()
      ignoreState()
    }
  }, [])
  return (
    <div className={styles.place}>
      <button
        type="button"
        ref={hold}
        className={styles.button}
        data-recording={isRecording || undefined}
        aria-label="长按录音"
      >
        <img
          src={imgNoX('video_eiditor_music_record_icon')}
          alt=""
          width={20.5}
          height={29.4}
          draggable={false}
        />
      </button>
    </div>
  )
}
