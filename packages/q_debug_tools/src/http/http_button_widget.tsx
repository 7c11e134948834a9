import styles from '#packages/q_debug_tools/src/http/http_button_widget.module.css'
import { HttpThrottleController } from '#packages/q_debug_tools/src/http/httphook/http_throttle_controller.ts'
import { type Place, withinScreen } from '#packages/q_debug_tools/src/widgets/within_screen.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'
import { type PhoneScreen, phoneScreen } from '#toolkit/screen.ts'

const size = { width: 70, height: 30 }

/** Null until the badge has been dragged. It comes back where it was. */
const draggedTo = new Notifier<Place | null>(null)

/** The small badge over the app that counts the captured traffic and leads to it. */
export function HttpButtonWidget({ onTap }: { readonly onTap: () => void }) {
  const { x, y } = placeOn(useNotifier(phoneScreen), useNotifier(draggedTo))
  const gestures = useGestures({
    onTap,
    pan: {
      onMove({ dx, dy }) {
        const from = placeOn(phoneScreen.value, draggedTo.value)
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
    >
      <span>↑{megabytes(useNotifier(HttpThrottleController.instance.totalUp))}</span>
      <span>↓{megabytes(useNotifier(HttpThrottleController.instance.totalDown))}</span>
    </button>
  )
}

const placeOn = (screen: PhoneScreen, dragged: Place | null): Place =>
  withinScreen(dragged ?? { x: screen.width, y: screen.insetTop + 20 }, size, screen)

const megabytes = (bytes: number) => `${(bytes / 1024 / 1024).toFixed(3)}MB`
