/*
 * Lists the sort orders as buttons and marks the one in force. A tap passes its order straight to
 * `bloc.confirm`, so there is no pending choice and no button to confirm it.
 */
import type { SortTabBloc } from '#app/blocs/sort_tab_bloc.ts'
import { sortOrders } from '#app/model/filter_condition.ts'
import styles from '#app/pages/afflatus/widget/panels.module.css'
import { ExpandedSection } from '#app/widgets/expanded_section.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/** The panel with the sort orders of the feed. */
export function SortOrderPanel({ bloc }: { bloc: SortTabBloc }) {
  // Reads `applied` rather than `chosen`, since a tap here is confirmed at once. The mark compares
  // ids, not objects.
  const { applied } = useNotifier(bloc.state)
  return (
    <ExpandedSection rows={sortOrders.length}>
      <div data-panel className={styles.options}>
        {sortOrders.map((sortOrder) => (
          <button
            key={sortOrder.id}
            type="button"
            className={styles.row}
            aria-pressed={sortOrder.id === applied.sortOrder.id}
            onClick={() => bloc.confirm({ sortOrder })}
          >
            {sortOrder.name}
          </button>
        ))}
      </div>
    </ExpandedSection>
  )
}
