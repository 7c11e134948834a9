/** Shows a `PagedList` as cards, of which only those near the viewport are rendered. */

import { PagedListFrame, type PagedListFrameProps } from '#app/widgets/paged_list_frame.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { WindowedList, type WindowedListProps } from '#toolkit/windowed_list.tsx'

type PagedListViewProps<T extends object> = Omit<WindowedListProps<T>, 'items'> &
  Omit<PagedListFrameProps<T>, 'children' | 'isNeverEmpty'> & {
    /** A card before all others. */
    firstCard?: T | undefined
  }

export function PagedListView<T extends object>({
  firstCard,
  columns,
  columnGap,
  rowGap,
  children,
  ...frame
}: PagedListViewProps<T>) {
  const { items } = useNotifier(frame.list.content)
  const cards = firstCard ? [firstCard, ...items] : items
  return (
    <PagedListFrame isNeverEmpty={firstCard !== undefined} {...frame}>
      <WindowedList items={cards} columns={columns} columnGap={columnGap} rowGap={rowGap}>
        {children}
      </WindowedList>
    </PagedListFrame>
  )
}
