/*
 * Draws a button for each entry of templateOrders and marks the one that the given list currently
 * holds. A tap starts the sort, and the list's order notifier then moves the mark.
 */
import { type TemplateList, templateOrders } from '#app/pages/creation/bloc/template_list.ts'
import styles from '#app/pages/creation/widget/template_orders.module.css'
import { FilterSortTypeWidget } from '#app/widgets/filter_sort_type_widget.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** The sort orders of an industry's templates. Each industry remembers its own. */
export function TemplateOrders({ list, onSort }: { list: TemplateList; onSort: () => void }) {
  // Compared by identity below, so the notifier has to hold an entry of templateOrders itself, not
  // an equal copy.
  const selected = useNotifier(list.order)
  return (
    <div className={styles.orders}>
      {templateOrders.map((order) => (
        <FilterSortTypeWidget
          key={order.sortType}
          text={order.title}
          isSelected={order === selected}
          onTap={() => {
            // Not awaited: onSort runs straight after the start and can't count on sorted items.
            unawaited(list.sort(order), 'sorting templates')
            onSort()
          }}
        />
      ))}
    </div>
  )
}
