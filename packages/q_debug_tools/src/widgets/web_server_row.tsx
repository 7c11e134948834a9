/*
 * Shows whether the web server runs, and starts or stops it. The row draws from two notifiers: the
 * server's own `started`, and a module-level flag for hiding the PIN, which outlives the
 * component. Address and PIN appear only while the server is started.
 */
import { WebServer } from '#packages/q_debug_tools/src/webserver/web_server.ts'
import { Switch } from '#packages/q_debug_tools/src/widgets/switch.tsx'
import { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import { ToolIcon } from '#packages/q_debug_tools/src/widgets/tool_icon.tsx'
import styles from '#packages/q_debug_tools/src/widgets/web_server_row.module.css'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'

/** Kept when the panel closes. */
const isPinHidden = new Notifier(true)

/** The row with the web server's switch, its address and its PIN. */
export function WebServerRow() {
  const server = WebServer.instance
  const isStarted = useNotifier(server.started)
  const isHidden = useNotifier(isPinHidden)
  // The switch moves when `started` changes, not when it is tapped; a start or stop that fails is
  // reported by a toast.
  const toggle = (isOn: boolean) => toastFailure(isOn ? server.start() : server.stop())
  return (
    <div className={styles.row}>
      <ToolIcon name="web_server" size={40} />
      <div className={styles.texts}>
        <div className={styles.title}>
          Web服务
          {isStarted && (
            <button
              type="button"
              aria-pressed={!isHidden}
              onClick={() => {
                // Writing to the notifier renders the row again, with the PIN in place of the
                // asterisks or the reverse.
                isPinHidden.value = !isHidden
              }}
            >
              PIN:{isHidden ? '****' : server.pin}
              <ToolIcon name="eye" size={16} />
            </button>
          )}
        </div>
        <div className={styles.url}>{isStarted ? server.url : 'Stopped'}</div>
      </div>
      <Switch label="Web服务" isOn={isStarted} onChanged={toggle} />
    </div>
  )
}
