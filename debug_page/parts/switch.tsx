/*
 * Renders an on/off button whose position belongs to the parent: a press asks for the opposite of
 * `isOn`, and the switch moves when the parent passes the new value. It is disabled while the
 * change is pending.
 */
import { type ReactNode, useState } from 'react'
import { attempt } from '#debug_page/parts/notices.tsx'
import styles from '#debug_page/parts/switch.module.css'

interface SwitchProps {
  readonly isOn: boolean
  readonly isDisabled?: boolean
  readonly onChange: (isOn: boolean) => unknown
  readonly children: ReactNode
}

export function Switch({ isOn, isDisabled, onChange, children }: SwitchProps) {
  const [isBusy, setBusy] = useState(false)
  const change = async () => {
    setBusy(true)
    await attempt(() => onChange(!isOn))
    // Also reached after a failure, since `attempt` shows the error in a notice and returns false
    // instead of throwing.
    setBusy(false)
  }
  return (
    <button
      type="button"
      role="switch"
      aria-checked={isOn}
      className={styles.switch}
      disabled={isDisabled || isBusy}
      // The second click of a double click may have been meant for what stood here before.
      onClick={({ detail }) => detail < 2 && change()}
    >
      <span className={styles.track} />
      {children}
    </button>
  )
}
