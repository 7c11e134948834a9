import { type ReactNode, useState } from 'react'
import styles from '#debug_page/parts/button.module.css'
import { Icon, type IconName } from '#debug_page/parts/icon.tsx'
import { attempt } from '#debug_page/parts/notices.tsx'

interface ButtonProps {
  readonly icon?: IconName
  /** The accessible name, for buttons without a text. */
  readonly label?: string
  readonly kind?: 'primary' | 'plain' | 'danger'
  readonly isDisabled?: boolean
  /** The button is disabled until the promise has settled. A failure is shown in a notice. */
  readonly onPress: () => unknown
  readonly children?: ReactNode
}

export function Button({ icon, label, kind, isDisabled, onPress, children }: ButtonProps) {
  const [isBusy, setBusy] = useState(false)
  const press = async () => {
    setBusy(true)
    await attempt(onPress)
    setBusy(false)
  }
  return (
    <button
      type="button"
      className={styles.button}
      data-kind={kind}
      aria-label={label}
      title={label}
      disabled={isDisabled || isBusy}
      onClick={press}
    >
      {icon && <Icon name={icon} />}
      {children}
    </button>
  )
}
