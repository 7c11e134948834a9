/** One of the lists of the Mine tab. */

import { type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef } from 'react'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { SetMinePageSelectedTabEvent } from '#app/events/set_mine_page_selected_tab_event.ts'
import type { OwnList } from '#app/pages/mine/bloc/own_list.ts'
import styles from '#app/pages/mine/videos/mine_list.module.css'
import { isListPlayed } from '#app/routers/navigator_util.ts'
import { PagedListView } from '#app/widgets/paged_list_view.tsx'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { appState } from '#packages/page_lifecycle/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { ignoreTaps } from '#toolkit/tap_guard.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface MineListProps<T extends object> {
  list: OwnList<T>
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

  const view = useRef<HTMLDivElement>(null)
  useRenewal(view, list)

  // A tap must not hit a card that has just moved under the finger.
  const { items } = useNotifier(list.content)
  const places = [...(cards.firstCard ? ['first'] : []), ...items.map(list.idOf)]
  const formerPlaces = useRef(places)
  useLayoutEffect(() => {
    if (formerPlaces.current.some((id, place) => id !== places[place])) ignoreTaps(view.current)
    formerPlaces.current = places
  })

  return (
    <div ref={view}>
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
    </div>
  )
}

/**
 * Renews the list when the user comes back from another tab or page, or from outside the app. The
 * list's own films are no other place.
 */
function useRenewal<T>(view: RefObject<HTMLElement | null>, list: OwnList<T>): void {
  useEffect(() => {
    const element = view.current
    if (!element) return
    let wasSeen = true
    const look = () => {
      // Hidden elements have no size.
      const isSeen = appState.value !== 'paused' && (element.clientHeight > 0 || isListPlayed(list))
      if (isSeen && !wasSeen) unawaited(list.renew(), 'renewing a list')
      wasSeen = isSeen
    }
    const resized = new ResizeObserver(look)
    resized.observe(element)
    const stopListening = appState.listen(look)
    return () => {
      resized.disconnect()
      stopListening()
    }
  }, [view, list])
}
