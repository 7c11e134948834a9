/*
 * Keeps a panel mounted from its opening until its closing animation has ended. The store says
 * which panel is open, while `shown` says which one is rendered, and lags behind on closing. An
 * effect runs the animations whenever the host goes from closed to open or back; a change from one
 * open panel to another swaps the content without sliding.
 */
import { useEffect, useRef, useState } from 'react'
import {
  closePanel,
  closeSubtitleEditor,
  openPanelOf,
} from '#app/pages/video_editor/editing/panels.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { type PanelName, panels } from '#app/pages/video_editor/panels/panel_registry.ts'
import styles from '#app/pages/video_editor/panels/video_editor_panel_host.module.css'
import { ErrorBoundary } from '#toolkit/error_boundary.tsx'
import { useFocusVisit } from '#toolkit/focus_visit.ts'
import { LazyView, type Load, loadView } from '#toolkit/lazy_view.tsx'
import { appear, disappear } from '#toolkit/motion.ts'
import { ignoreTaps } from '#toolkit/tap_guard.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The percentage refers to the panel's own height, so this moves it down by exactly that much.
 */
const below = { translate: '0 100%' }
const motion = { duration: 250, easing: 'cubic-bezier(0.32, 0.72, 0, 1)' }

/** Shows the open panel at the bottom of the editor, and slides it in and out. */
export function VideoEditorPanelHost() {
  const open = useEditorView<PanelName>('VideoEditorPanelHost', ({ videoPageState }) =>
    openPanelOf(videoPageState),
  )
  const [shown, setShown] = useState(open)
  const isOpen = open !== BottomDialogType.None
  // Takes over panels that open, but not the closing, so the old content remains visible while it
  // slides out. Being set during rendering, the panel is in the DOM when the effect below runs.
  if (isOpen && shown !== open) setShown(open)

  useEffect(() => {
    // Loads all panels ahead, so that the first one slides in with its content.
    for (const load of panels.values()) unawaited(loadAhead(load), 'loading a panel')
  }, [])

  const place = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (!place.current) return
    if (isOpen) {
      ignoreTaps(place.current, motion.duration)
      // Stops a closing animation that is still running.
      for (const leaving of place.current.getAnimations()) leaving.cancel()
      unawaited(appear(place.current, below, motion), 'showing a panel')
      return
    }
    // Reopening runs the cleanup, which clears this flag. Otherwise an earlier `hide` could finish
    // late and remove the panel that has just been opened.
    let isLeaving = true
    const hide = async (panel: HTMLElement) => {
      await disappear(panel, below, motion)
      if (isLeaving) setShown(BottomDialogType.None)
    }
    unawaited(hide(place.current), 'hiding a panel')
    return () => {
      isLeaving = false
    }
  }, [isOpen])

  useFocusVisit(place, isOpen)

  // Renders nothing when no panel is registered under the shown name.
  const load = panels.get(shown)
  if (!load) return null
  return (
    <div className={styles.host}>
      <div ref={place} className={styles.panel} inert={!isOpen} tabIndex={-1}>
        <ErrorBoundary
          key={shown}
          onBack={() => (shown === 'text' ? closeSubtitleEditor() : closePanel())}
        >
          <LazyView load={load} />
        </ErrorBoundary>
      </div>
    </div>
  )
}

async function loadAhead(load: Load): Promise<void> {
  await loadView(load)
}
