/** The round button over the app that opens the panel. */

import { useState } from 'react'
import { showDebuggerDialog } from '#packages/q_debug_tools/src/widgets/debug_window.tsx'
import styles from '#packages/q_debug_tools/src/widgets/floating_button_widget.module.css'
import { ToolIcon } from '#packages/q_debug_tools/src/widgets/tool_icon.tsx'
import { withinScreen } from '#packages/q_debug_tools/src/widgets/within_screen.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'
import { phoneScreen } from '#toolkit/screen.ts'

const size = { width: 66, height: 66 }

export const isDebuggerShown = new Notifier(false)
let shown: OverlayHandle | null = null

/** Shows the button at its initial position, in place of an older one. */
export function showDebugger(): void {
  shown?.close()
  shown = overlays.open(<FloatingButtonWidget />, { floating: true })
  isDebuggerShown.value = true
}

export function hideDebugger(): void {
  shown?.close()
  shown = null
  isDebuggerShown.value = false
}

function FloatingButtonWidget() {
  const screen = useNotifier(phoneScreen)
  // At first below the usual bars of pages, and below the timeline of the editor.
  const [place, setPlace] = useState({ x: 30, y: screen.height * 0.64 })
  const [isDragged, setDragged] = useState(false)
  const { x, y } = withinScreen(place, size, screen)
  const gestures = useGestures({
    onTap: () => showDebuggerDialog(),
    onDoubleTap: hideDebugger,
    pan: {
      onStart: () => setDragged(true),
      // The updater form, since several moves may come before the next render.
      onMove: ({ dx, dy }) =>
        setPlace((before) => {
          const from = withinScreen(before, size, phoneScreen.value)
          return { x: from.x + dx, y: from.y + dy }
        }),
      onEnd: () => setDragged(false),
    },
  })
  return (
    <button
      ref={gestures}
      type="button"
      className={styles.button}
      style={{ ...size, translate: `${x}px ${y}px` }}
      data-dragged={isDragged || undefined}
      aria-label="调试工具"
      // Only for clicks by keyboard; taps are handled as gestures.
      onClick={({ detail }) => detail === 0 && showDebuggerDialog()}
    >
      <ToolIcon name="bug" size={44} />
    </button>
  )
}
