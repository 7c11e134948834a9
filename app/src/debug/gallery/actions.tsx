import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import styles from '#app/debug/gallery/actions.module.css'

/** A button for each thing that can be tried, under its name. */
export function Actions({ actions }: { actions: Readonly<Record<string, () => void>> }) {
  return (
    <div className={styles.actions}>
      {Object.entries(actions).map(([name, run]) => (
        <PMActionButton key={name} height={44} title={name} colorStyle="White" onPressed={run} />
      ))}
    </div>
  )
}
