import styles from '#packages/q_debug_tools/src/http/http_button_widget.module.css'
import { HttpThrottleController } from '#packages/q_debug_tools/src/http/httphook/http_throttle_controller.ts'
import { interventions } from '#packages/q_debug_tools/src/interventions/interventions.ts'
import { type Place, withinScreen } from '#packages/q_debug_tools/src/widgets/within_screen.ts'
import type { Size } from '#proto/size.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'
import { type PhoneScreen, phoneScreen } from '#toolkit/screen.ts'

const width = 70
const lineHeight = 15
/** The least height, so that a badge with one line can still be touched. */
const leastHeight = 30

/** Null until the badge has been dragged. Kept while the badge is hidden. */
const draggedTo = new Notifier<Place | null>(null)

/**
 * The badge over the app that names the settings affecting its requests. A tap opens the page for
 * them.
 */
export function HttpButtonWidget({ onTap }: { readonly onTap: () => void }) {
  const active = useNotifier(interventions)
  const up = useNotifier(HttpThrottleController.instance.totalUp)
  const down = useNotifier(HttpThrottleController.instance.totalDown)
  const isCapturing = active.some(({ name }) => name === 'capture')
  const lines = [
    ...(isCapturing ? [`↑${megabytes(up)}`, `↓${megabytes(down)}`] : []),
    ...active.filter(({ name }) => name !== 'capture').map(({ label }) => label),
  ]
  const size = { width, height: Math.max(leastHeight, lines.length * lineHeight) }
  const { x, y } = placeOn(useNotifier(phoneScreen), useNotifier(draggedTo), size)
  const gestures = useGestures({
    onTap,
    pan: {
      onMove({ dx, dy }) {
        const from = placeOn(phoneScreen.value, draggedTo.value, size)
        draggedTo.value = { x: from.x + dx, y: from.y + dy }
      },
    },
  })
  return (
    <button
      ref={gestures}
      type="button"
      className={styles.badge}
      style={{ ...size, translate: `${x}px ${y}px` }}
      data-broken={active.some(({ isBroken }) => isBroken) || undefined}
    >
      {lines.map((line) => (
        <span key={line}>{line}</span>
      ))}
    </button>
  )
}

/** At first at the right edge, below the usual places of bars and buttons. */
const placeOn = (screen: PhoneScreen, dragged: Place | null, size: Size): Place =>
  withinScreen(dragged ?? { x: screen.width, y: screen.height * 0.35 }, size, screen)

const megabytes = (bytes: number) => `${(bytes / 1024 / 1024).toFixed(3)}MB`
