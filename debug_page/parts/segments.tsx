/*
 * Renders a row of tabs whose state belongs to the parent: a click only reports the choice, and
 * the selected tab changes once the parent passes it back as `chosen`. The choices are also the
 * visible texts and the React keys, so they must be unique.
 */
import styles from '#debug_page/parts/segments.module.css'

interface SegmentsProps<Choice extends string> {
  readonly label: string
  readonly choices: readonly Choice[]
  readonly chosen: Choice
  readonly onChoose: (choice: Choice) => void
}

/** A row of buttons that selects one of several views of the same data. */
export function Segments<Choice extends string>(props: SegmentsProps<Choice>) {
  const { label, choices, chosen, onChoose } = props
  return (
    <div className={styles.segments} role="tablist" aria-label={label}>
      {choices.map((choice) => (
        <button
          key={choice}
          type="button"
          role="tab"
          aria-selected={choice === chosen}
          onClick={() => onChoose(choice)}
        >
          {choice}
        </button>
      ))}
    </div>
  )
}
