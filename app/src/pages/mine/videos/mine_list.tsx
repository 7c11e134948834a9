/** One of the lists of the Mine tab. */

import { type ReactNode, useEffect } from 'react'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import type { PagedList } from '#app/blocs/paged_list.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { SetMinePageSelectedTabEvent } from '#app/events/set_mine_page_selected_tab_event.ts'
import styles from '#app/pages/mine/videos/mine_list.module.css'
import { PagedListView } from '#app/widgets/paged_list_view.tsx'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface MineListProps<T extends object> {
  list: PagedList<T>
  /** The index of the list's tab. The list reloads when the tab is opened from elsewhere. */
  tab: number
  firstCard?: T | undefined
  children: (item: T, index: number) => ReactNode
}

export function MineList<T extends object>({ list, tab, ...cards }: MineListProps<T>) {
  const { user } = useNotifier(AuthenticationBloc.instance.session)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the list belongs to the user
  useEffect(() => unawaited(list.getNewData(), 'loading a list'), [list, user])
  useEffect(() => {
    const wishes = eventBus.on(SetMinePageSelectedTabEvent).subscribe(({ index }) => {
      if (index === tab) unawaited(list.getNewData(), 'loading a list')
    })
    return () => wishes.unsubscribe()
  }, [list, tab])

  return (
    <PagedListView
      list={list}
      columns={3}
      columnGap={2}
      rowGap={2}
      emptyHeight={440}
      emptyTitle="你还没发布作品哦~"
      noMoreText="没有更多了哦"
      loading={
        <div className={styles.loading}>
          <LoadingView />
        </div>
      }
      {...cards}
    />
  )
}
