/*
 * Turns a record of callbacks into buttons; each name serves as both title and React key, which a
 * record keeps unique.
 */
import styles from '#app/pages/ui_gallery/actions.module.css'
import { DemoButton } from '#app/pages/ui_gallery/demo_button.tsx'

/** A button for each action, with its name. */
export function Actions({ actions }: { actions: Readonly<Record<string, () => void>> }) {
  return (
    <div className={styles.actions}>
      {Object.entries(actions).map(([name, run]) => (
        <DemoButton key={name} title={name} onPressed={run} />
      ))}
    </div>
  )
}
