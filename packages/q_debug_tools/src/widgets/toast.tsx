import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import styles from '#packages/q_debug_tools/src/widgets/toast.module.css'
import { useNotifier } from '#toolkit/notifier.ts'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'
import { phoneScreen } from '#toolkit/screen.ts'

/** In milliseconds. */
const duration = 2300

let shown: OverlayHandle | null = null

/** Shows a message to testers above everything else, in place of the last one. */
export function showToast(message: string): void {
  shown?.close()
  const toast = overlays.open(<Toast message={message} />, { touchable: false })
  shown = toast
  setTimeout(toast.close, duration)
}

/** Shows the failure of a promise that is not awaited. */
export function toastFailure(promise: Promise<unknown>): void {
  promise.catch((error) => {
    debugPrint(String(error))
    showToast(error instanceof Error ? error.message : String(error))
  })
}

function Toast({ message }: { message: string }) {
  const { keyboard } = useNotifier(phoneScreen)
  return (
    <div className={styles.place} style={{ bottom: keyboard }}>
      <p className={styles.toast} role="status">
        {message}
      </p>
    </div>
  )
}
