import styles from '#app/pages/video_editor/panel_parts/custom_switch.module.css'

interface CustomSwitchProps {
  /** The accessible name. */
  readonly label: string
  readonly value: boolean
  readonly onChanged: (value: boolean) => void
}

/** The switch in the panels for sound. */
export const CustomSwitch = ({ label, value, onChanged }: CustomSwitchProps) => (
  <button
    type="button"
    role="switch"
    className={styles.switch}
    aria-label={label}
    aria-checked={value}
    onClick={() => onChanged(!value)}
  />
)
