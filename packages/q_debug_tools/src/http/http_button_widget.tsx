import styles from '#packages/q_debug_tools/src/http/http_button_widget.module.css'
import { HttpThrottleController } from '#packages/q_debug_tools/src/http/httphook/http_throttle_controller.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'
import { type PhoneScreen, phoneScreen } from '#toolkit/screen.ts'

interface Place {
  readonly left: number
  readonly top: number
}

const width = 70
const height = 30

/** Null until the badge has been dragged. It comes back where it was. */
const draggedTo = new Notifier<Place | null>(null)

/** The small badge over the app that counts the captured traffic and leads to it. */
export function HttpButtonWidget({ onTap }: { readonly onTap: () => void }) {
  const { left, top } = placeOn(useNotifier(phoneScreen), useNotifier(draggedTo))
  const gestures = useGestures({
    onTap,
    pan: {
      onMove({ dx, dy }) {
        const from = placeOn(phoneScreen.value, draggedTo.value)
        draggedTo.value = { left: from.left + dx, top: from.top + dy }
      },
    },
  })
  return (
    <button
      ref={gestures}
      type="button"
      className={styles.badge}
      style={{ width, height, translate: `${left}px ${top}px` }}
    >
      <span>↑{megabytes(useNotifier(HttpThrottleController.instance.totalUp))}</span>
      <span>↓{megabytes(useNotifier(HttpThrottleController.instance.totalDown))}</span>
    </button>
  )
}

/** Always within the screen, also when the phone has been turned. */
function placeOn(screen: PhoneScreen, dragged: Place | null): Place {
  const { left, top } = dragged ?? { left: screen.width, top: screen.insetTop + 20 }
  return {
    left: Math.max(1, Math.min(left, screen.width - width)),
    top: Math.max(1, Math.min(top, screen.height - height)),
  }
}

const megabytes = (bytes: number) => `${(bytes / 1024 / 1024).toFixed(3)}MB`
