/*
 * Switches between the PIN form and the tools, and keeps the selected tool in the address. A click
 * on a tool only follows a hash link; the resulting event updates the name, and the page renders
 * again from it. Questions and notices are mounted beside both states, so they work with and
 * without a PIN.
 */
import { Activity, useEffect, useState } from 'react'
import { pin } from '#debug_page/connection/calls.ts'
import { useReply } from '#debug_page/connection/use_reply.ts'
import { useValue } from '#debug_page/connection/value.ts'
import { Questions } from '#debug_page/parts/dialog.tsx'
import { Icon } from '#debug_page/parts/icon.tsx'
import { Notices } from '#debug_page/parts/notices.tsx'
import { ConnectionState } from '#debug_page/views/connection_state.tsx'
import { Interventions } from '#debug_page/views/interventions.tsx'
import styles from '#debug_page/views/page.module.css'
import { PinForm } from '#debug_page/views/pin_form.tsx'
import { tools } from '#debug_page/views/tools.ts'
import type { AppInfo } from '#packages/q_debug_tools/contract.ts'

export function Page() {
  // When the PIN becomes null, the tools are unmounted and lose their local state, unlike tools
  // that are merely hidden.
  return (
    <>
      {useValue(pin) === null ? <PinForm /> : <Tools />}
      <Questions />
      <Notices />
    </>
  )
}

/** The selected tool is part of the address, for reloading and for the browser's back button. */
function Tools() {
  const chosen = useToolName()
  // An empty or unknown name in the address leads to the first tool.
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
        <ConnectionState />
      </nav>
      <main className={styles.main}>
        <Interventions />
        <div className={styles.tool}>
          {tools.map(({ name, View }) => (
            // Hidden tools keep their state, but make no calls.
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
  // Drops the leading '#', so '#network' gives 'network' and an address without a hash gives an
  // empty string. Reading it on mount restores the tool after a reload.
  const [name, setName] = useState(() => location.hash.slice(1))
  useEffect(() => {
    const read = () => setName(location.hash.slice(1))
    addEventListener('hashchange', read)
    return () => removeEventListener('hashchange', read)
  }, [])
  return name
}
