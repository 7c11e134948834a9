/*
 * Shows the state of the live connection and, while it is lost, searches for the app on another
 * port. `NewPort` is mounted only in the lost state, so its timer starts with the loss and stops
 * on reconnection. The link keeps the host and the hash of the current address.
 */
import { useEffect, useState } from 'react'
import { signOut } from '#debug_page/connection/calls.ts'
import { live } from '#debug_page/connection/live.ts'
import { findNewPort } from '#debug_page/connection/moved_app.ts'
import { useValue } from '#debug_page/connection/value.ts'
import styles from '#debug_page/views/page.module.css'

const states = { connecting: '正在连接', open: '已连接', lost: '正在重连' }
const pauseBetweenLooks = 5_000

export function ConnectionState() {
  const { state, failure = '连接断开' } = useValue(live)
  return (
    <div className={styles.connection}>
      <span data-state={state} role="status">
        {states[state]}
        {state === 'lost' && `：${failure}`}
      </span>
      {state === 'lost' && <NewPort />}
      <button type="button" onClick={signOut}>
        退出
      </button>
    </div>
  )
}

function NewPort() {
  const [port, setPort] = useState<number>()
  useEffect(() => {
    // The first look happens after one pause, not at once. A later look without a result hides the
    // link again.
    const look = setInterval(async () => setPort(await findNewPort()), pauseBetweenLooks)
    return () => clearInterval(look)
  }, [])
  if (port === undefined) return null
  return (
    <a href={`http://${location.hostname}:${port}/index.html${location.hash}`}>
      应用换到了端口 {port}，点击前往
    </a>
  )
}
