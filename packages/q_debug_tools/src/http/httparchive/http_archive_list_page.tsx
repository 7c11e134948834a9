/** The page with the captured requests, and the switch for capturing. */

import { useMemo, useReducer } from 'react'
import { incident, summary } from '#packages/q_debug_tools/src/http/httparchive/archive_texts.ts'
import type { HttpArchive } from '#packages/q_debug_tools/src/http/httparchive/http_archive.ts'
import { HttpArchiveDetailPage } from '#packages/q_debug_tools/src/http/httparchive/http_archive_detail_page.tsx'
import styles from '#packages/q_debug_tools/src/http/httparchive/http_archive_list_page.module.css'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { HttpThrottleController } from '#packages/q_debug_tools/src/http/httphook/http_throttle_controller.ts'
import { InterventionList } from '#packages/q_debug_tools/src/interventions/intervention_list.tsx'
import { ToolIcon } from '#packages/q_debug_tools/src/widgets/tool_icon.tsx'
import { showToolPage } from '#packages/q_debug_tools/src/widgets/tool_page.tsx'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

/**
 * The labels of the buttons; `fits` compares them in upper case.
 */
const methods = ['Get', 'Post', 'Other'] as const

interface ArchiveFilter {
  readonly url: string
  /**
   * Null lets every method through.
   */
  readonly method: (typeof methods)[number] | null
}

/** Kept when the page closes. */
const filter = new Notifier<ArchiveFilter>({ url: '', method: null })

/**
 * The same instance that `sendHooked` records into, so this page only reads the capture and gives
 * orders.
 */
const controller = HttpHookController.instance

/** Read only after taps, since new requests would move the list while a tester is reading it. */
const readCapture = () => ({
  configCount: controller.hookConfigs.length,
  archives: controller.httpArchives,
})

/**
 * Works on a snapshot: `readCapture` is both the initializer and the reducer, so `refresh` ignores
 * the old state and reads the controller again. The filter and the capture switch are notifiers
 * instead and render the page by themselves.
 */
export default function HttpArchiveListPage() {
  const [{ configCount, archives }, refresh] = useReducer(readCapture, null, readCapture)
  const isCapturing = useNotifier(controller.enableHook)
  const wanted = useNotifier(filter)
  // `filter` returns a new array, so reversing it in place leaves the controller's list alone. The
  // entries at the end of that list come first here.
  const shown = useMemo(
    () => archives.filter((archive) => fits(archive, wanted)).reverse(),
    [archives, wanted],
  )

  // Merges the changed part into the present filter, so typing a URL keeps the chosen method. It
  // also takes a new snapshot, as after any other tap on the controls.
  const change = (part: Partial<ArchiveFilter>) => {
    filter.value = { ...wanted, ...part }
    refresh()
  }
  // The snapshot must be taken last, or the cleared requests would stay on the page.
  const clear = () => {
    controller.clearArchive()
    HttpThrottleController.instance.resetStatistics()
    refresh()
  }
  // The snapshot waits until the switch has been made and is skipped if that fails. The icon and
  // the label follow `enableHook`, not the snapshot.
  const toggle = () =>
    unawaited(controller.setEnable(!isCapturing).then(refresh), 'switching the capture')

  return (
    <div className={styles.page}>
      <div className={styles.row}>
        <IconButton
          icon={isCapturing ? 'stop' : 'start'}
          label={isCapturing ? '停止抓包' : '开始抓包'}
          onClick={toggle}
        />
        <IconButton icon="clear" label="清空" onClick={clear} />
        <IconButton icon="refresh" label="刷新" onClick={refresh} />
        <span className={styles.counts}>
          {configCount} 配置 / {archives.length} 请求记录
        </span>
      </div>
      <div className={styles.row}>
        <label className={styles.url}>
          UrlFilter:
          <input
            type="text"
            inputMode="url"
            autoCapitalize="off"
            autoComplete="off"
            spellCheck={false}
            value={wanted.url}
            onChange={({ target }) => change({ url: target.value })}
          />
        </label>
        {methods.map((method) => (
          <button
            key={method}
            type="button"
            className={styles.method}
            aria-pressed={method === wanted.method}
            onClick={() => change({ method })}
          >
            {method}
          </button>
        ))}
      </div>
      <div className={styles.list}>
        <WindowedList items={shown}>
          {(archive) => (
            <button type="button" className={styles.archive} onClick={() => open(archive)}>
              <span>{summary(archive)}</span>
              <span>{archive.url}</span>
              {incident(archive) && <span className={styles.incident}>{incident(archive)}</span>}
            </button>
          )}
        </WindowedList>
      </div>
      <InterventionList except="capture" />
    </div>
  )
}

/** Opens the newest state of the request, which the list may not show yet. */
function open(archive: HttpArchive): void {
  // Each update of a record makes a new object with the same uuid, so the one in the snapshot may
  // still lack its reply. If the request is no longer in the controller, the tapped object is
  // shown.
  const latest = controller.httpArchives.find(({ uuid }) => uuid === archive.uuid) ?? archive
  showToolPage('请求详情', <HttpArchiveDetailPage archive={latest} />)
}

function fits({ url, method }: HttpArchive, wanted: ArchiveFilter): boolean {
  if (!url.toLowerCase().includes(wanted.url.toLowerCase())) return false
  // Recorded methods are in upper case, as `startRecord` makes them: "PUT" fits "Other", and "Get"
  // is compared as "GET".
  if (wanted.method === 'Other') return !['GET', 'POST'].includes(method)
  return wanted.method === null || method === wanted.method.toUpperCase()
}

interface IconButtonProps {
  readonly icon: string
  readonly label: string
  readonly onClick: () => void
}

const IconButton = ({ icon, label, onClick }: IconButtonProps) => (
  <button type="button" className={styles.icon} aria-label={label} onClick={onClick}>
    <ToolIcon name={icon} />
  </button>
)
