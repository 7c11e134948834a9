import styles from '#packages/q_debug_tools/src/widgets/switch.module.css'

interface SwitchProps {
  /** The accessible name. */
  readonly label: string
  readonly isOn: boolean
  readonly onChanged: (isOn: boolean) => void
}

/** A switch that shows the actual state: if a change fails, it does not move. */
export const Switch = ({ label, isOn, onChanged }: SwitchProps) => (
  <button
    type="button"
    role="switch"
    aria-label={label}
    aria-checked={isOn}
    className={styles.switch}
    onClick={() => onChanged(!isOn)}
  />
)
