/** One of the lists of the Mine tab: its cards, or what stands in their place. */

import { type ReactNode, useEffect } from 'react'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import type { PagedList } from '#app/blocs/paged_list.ts'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { SetMinePageSelectedTabEvent } from '#app/events/set_mine_page_selected_tab_event.ts'
import styles from '#app/pages/mine/videos/mine_list.module.css'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { QClassicalFooter } from '#app/widgets/qrefresh/qrefresh_footer.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { unawaited } from '#toolkit/unawaited.ts'
import { useStream } from '#toolkit/use_stream.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

interface MineListProps<T extends object> {
  list: PagedList<T>
  /** Of its tab; whoever selects the tab from elsewhere finds the list fresh. */
  tab: number
  /** Stands before all others. */
  firstCard?: T | undefined
  children: (item: T, index: number) => ReactNode
}

/** What is left of the screen below the tabs of most phones. */
const emptyHeight = 440

export function MineList<T extends object>({ list, tab, firstCard, children }: MineListProps<T>) {
  const items = useStream(list.items)
  const area = useRefresh()
  // Only for its changes: the account manager has the user.
  useStream(AuthenticationBloc.instance.states)
  const { userId, isLogin } = AccountManager.instance

  // biome-ignore lint/correctness/useExhaustiveDependencies: every user has a list of his own
  useEffect(() => unawaited(list.getNewData(), 'loading a list'), [list, userId, isLogin])
  useEffect(() => {
    const wishes = eventBus.on(SetMinePageSelectedTabEvent).subscribe(({ index }) => {
      if (index === tab) unawaited(list.getNewData(), 'loading a list')
    })
    return () => wishes.unsubscribe()
  }, [list, tab])

  const cards = firstCard ? [firstCard, ...items] : items
  if (cards.length) {
    return (
      <div ref={area.attach} className={styles.list}>
        <WindowedList items={cards} columns={3} columnGap={2} rowGap={2}>
          {children}
        </WindowedList>
        <QClassicalFooter
          area={area}
          onLoad={() => list.getMoreData()}
          noMore={list.noMore}
          hasFailed={list.failure !== null}
          noMoreText="没有更多了哦"
          enableInfiniteLoad={false}
        />
      </div>
    )
  }
  if (list.failure) {
    return (
      <PMEmptyPage
        type={list.failure.offline ? 'NetworkError' : 'DataError'}
        noNavBarOffset
        height={emptyHeight}
        onRefresh={() => unawaited(list.getNewData(), 'loading a list again')}
      />
    )
  }
  return list.noMore || (!list.isLoading && !isLogin) ? (
    <PMEmptyPage type="NoContent" title="你还没发布作品哦~" height={emptyHeight} noNavBarOffset />
  ) : (
    <div className={styles.loading}>
      <LoadingView />
    </div>
  )
}
