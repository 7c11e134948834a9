import styles from '#debug_page/parts/key_values.module.css'

/** A list of names with their values. */
export function KeyValues({ rows }: { rows: readonly (readonly [string, string | null])[] }) {
  return (
    <dl className={styles.list}>
      {rows.map(([name, value], index) => (
        // Names may repeat.
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no state
        <div key={index}>
          <dt>{name}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  )
}
