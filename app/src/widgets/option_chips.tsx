import styles from '#app/widgets/option_chips.module.css'
import { drawEach } from '#toolkit/draw_each.tsx'

interface OptionChipsProps {
  title: string
  names: readonly string[]
  /** The index of the marked option; -1 for none. */
  marked: number
  onTap: (index: number) => void
}

/** A group of a filter panel, of which one option at most is marked. */
export const OptionChips = ({ title, names, marked, onTap }: OptionChipsProps) => (
  <>
    <h3 className={styles.title}>{title}</h3>
    <div className={styles.chips}>
      {drawEach(names, (name, index) => (
        <button type="button" aria-pressed={index === marked} onClick={() => onTap(index)}>
          {name}
        </button>
      ))}
    </div>
  </>
)

/** The buttons at the foot of a filter panel. */
export const PanelButtons = ({ children }: { children: React.ReactNode }) => (
  <div className={styles.buttons}>{children}</div>
)
