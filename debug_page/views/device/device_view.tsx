/*
 * Shows facts about the app and about the device in two columns. Each column has its own request,
 * so either can appear without waiting for the other.
 */
import { useReply } from '#debug_page/connection/use_reply.ts'
import { Loaded } from '#debug_page/parts/empty.tsx'
import { KeyValues } from '#debug_page/parts/key_values.tsx'
import layout from '#debug_page/parts/layout.module.css'
import styles from '#debug_page/views/device/device_view.module.css'
import type { AppInfo, BaseKeyValue, DeviceInfo } from '#packages/q_debug_tools/contract.ts'

/**
 * Gives the same pairs as Object.entries, so that both can be joined in one list: { key: 'a',
 * value: '1' } becomes ['a', '1'].
 */
const rowsOf = (facts: readonly BaseKeyValue[]) =>
  facts.map(({ key, value }): [string, string | null] => [key, value])

/**
 * The lists are taken out of each reply before the rest goes through Object.entries, as they need
 * rowsOf instead. A further plain field in a reply gets its own row without a change here.
 */
export function DeviceView() {
  const app = useReply<AppInfo>('/api/app/info')
  const device = useReply<DeviceInfo>('/api/device/info')
  return (
    <div className={layout.columns}>
      <section className={`${layout.column} ${styles.facts}`}>
        <h2>应用</h2>
        <Loaded reply={app}>
          {({ extra, ...facts }) => (
            <KeyValues rows={[...Object.entries(facts), ...rowsOf(extra)]} />
          )}
        </Loaded>
      </section>
      <section className={`${layout.column} ${styles.facts}`}>
        <h2>设备</h2>
        <Loaded reply={device}>
          {({ extra, window, platform, ...facts }) => (
            <>
              <KeyValues rows={[...Object.entries(facts), ...rowsOf(extra)]} />
              <h2>窗口</h2>
              <KeyValues rows={rowsOf(window)} />
              <h2>平台</h2>
              <KeyValues rows={rowsOf(platform)} />
            </>
          )}
        </Loaded>
      </section>
    </div>
  )
}
