import styles from '#debug_page/parts/key_values.module.css'

/** Names with their values; a double click selects a value as usual. */
export function KeyValues({ rows }: { rows: readonly (readonly [string, string | null])[] }) {
  return (
    <dl className={styles.list}>
      {rows.map(([name, value], index) => (
        // A name may come more than once.
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no state
        <div key={index}>
          <dt>{name}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  )
}
