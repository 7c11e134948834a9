import { Activity, useEffect, useState } from 'react'
import { pin, signOut } from '#debug_page/connection/calls.ts'
import { live } from '#debug_page/connection/live.ts'
import { useReply } from '#debug_page/connection/use_reply.ts'
import { useValue } from '#debug_page/connection/value.ts'
import { Questions } from '#debug_page/parts/dialog.tsx'
import { Icon } from '#debug_page/parts/icon.tsx'
import { Notices } from '#debug_page/parts/notices.tsx'
import type { AppInfo } from '#debug_page/views/device/device_view.tsx'
import { Interventions } from '#debug_page/views/interventions.tsx'
import styles from '#debug_page/views/page.module.css'
import { PinForm } from '#debug_page/views/pin_form.tsx'
import { tools } from '#debug_page/views/tools.ts'

export function Page() {
  return (
    <>
      {useValue(pin) === null ? <PinForm /> : <Tools />}
      <Questions />
      <Notices />
    </>
  )
}

/** The address keeps the chosen tool, for reloading and for the way back. */
function Tools() {
  const chosen = useToolName()
  const tool = tools.find(({ name }) => name === chosen) ?? tools[0]
  const { data: app } = useReply<AppInfo>('/api/app/info')
  return (
    <div className={styles.page}>
      <nav className={styles.tools} aria-label="工具">
        <div className={styles.app}>
          <b>{app?.appName ?? 'QDebugTools'}</b>
          <span>{app?.version}</span>
        </div>
        {tools.map(({ name, title, icon }) => (
          <a key={name} href={`#${name}`} aria-current={name === tool.name ? 'page' : undefined}>
            <Icon name={icon} />
            {title}
          </a>
        ))}
        <Connection />
      </nav>
      <main className={styles.main}>
        <Interventions />
        <div className={styles.tool}>
          {tools.map(({ name, View }) => (
            // Out of sight, a tool keeps what was chosen and typed, and asks for nothing.
            <Activity key={name} mode={name === tool.name ? 'visible' : 'hidden'}>
              <View />
            </Activity>
          ))}
        </div>
      </main>
    </div>
  )
}

function useToolName(): string {
  const [name, setName] = useState(() => location.hash.slice(1))
  useEffect(() => {
    const read = () => setName(location.hash.slice(1))
    addEventListener('hashchange', read)
    return () => removeEventListener('hashchange', read)
  }, [])
  return name
}

const states = { connecting: '正在连接', open: '已连接', lost: '连接断开，正在重连' }

function Connection() {
  const { state } = useValue(live)
  return (
    <div className={styles.connection}>
      <span data-state={state} role="status">
        {states[state]}
      </span>
      <button type="button" onClick={signOut}>
        退出
      </button>
    </div>
  )
}
