/** The bar over an inspiration feed: industry, order and more, each with a panel below it. */

import { useLayoutEffect, useRef } from 'react'
import {
  choiceBehind,
  type FeedFilter,
  type FilterTab,
  moreFilterCount,
  type SortTabBloc,
} from '#app/blocs/sort_tab_bloc.ts'
import { IndustryListPanel } from '#app/pages/afflatus/widget/industry_list_panel.tsx'
import { SearchFilterPanel } from '#app/pages/afflatus/widget/search_filter_panel.tsx'
import { SortOrderPanel } from '#app/pages/afflatus/widget/sort_order_panel.tsx'
import styles from '#app/pages/afflatus/widget/sort_tab.module.css'
import { updateAfflatusBgState } from '#app/redux/actions.ts'
import { img, imgNoX } from '#app/utils/asset_utils.ts'
import { useBackGuard, useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'

/**
 * The order of the buttons in the bar. Each `tab` is also the key into `panels`, so a further tab
 * needs an entry in both.
 */
const anchors: readonly { tab: FilterTab; title: string }[] = [
  { tab: 'industry', title: '投放行业' },
  { tab: 'sortOrder', title: '推荐排序' },
  { tab: 'more', title: '更多筛选' },
]

/**
 * `SortTab` renders the open one with the bloc as its single prop, so a panel must get everything
 * else it needs from there.
 */
const panels = {
  industry: IndustryListPanel,
  sortOrder: SortOrderPanel,
  more: SearchFilterPanel,
}

interface SortTabProps {
  bloc: SortTabBloc
  /** Shows a search icon at the end of the bar. */
  onSearch?: () => void
}

/**
 * Which tab is open is kept in the bloc, not here, so the anchors, the back guard and the search
 * button close a panel in the same way. The anchors get `applied`, so choices that are not
 * confirmed do not show in the bar.
 */
export function SortTab({ bloc, onSearch }: SortTabProps) {
  const { applied, openedTab } = useNotifier(bloc.state)
  const { route } = useRoute()
  const place = useRef<HTMLDivElement>(null)

  // Dims everything below the open panel, including the tab bar of the app.
  useLayoutEffect(() => {
    // With no open tab, or before the elements exist, there is nothing to measure and the stored
    // height is left alone.
    if (!openedTab || !place.current || !route.element) return
    const panel = place.current.querySelector('[data-panel]')
    const top = place.current.getBoundingClientRect().top
    const { bottom } = route.element.getBoundingClientRect()
    // The height that remains under the panel. If the page ends at 800, the panel starts at 100
    // and its content is 200 high, 500 remain. `scrollHeight` counts content that is still
    // clipped, a missing panel counts as 0, and a panel longer than the page gives 0 instead of a
    // negative height.
    updateAfflatusBgState(Math.max(0, bottom - top - (panel?.scrollHeight ?? 0)))
  }, [openedTab, route])

  const keepPage = () => {
    // On a small screen the panel does not cover the tab bar, and another tab may be selected.
    if (!place.current?.checkVisibility()) return true
    // Going back is used up by closing the panel, hence the `false` below.
    bloc.closeTab()
    return false
  }
  // The hook runs on every render, as hooks must, and gets null while there is no panel to close.
  useBackGuard(openedTab ? keepPage : null)

  const search = () => {
    // Closed first, so that the panel is not still open when the search is shown.
    bloc.closeTab()
    onSearch?.()
  }
  const Panel = openedTab && panels[openedTab]
  return (
    <div className={styles.bar}>
      <div className={styles.anchors}>
        {onSearch && (
          <button type="button" aria-label="搜索" className={styles.search} onClick={search}>
            <img src={img('search_icon')} alt="" width={20} height={20} />
          </button>
        )}
        {anchors.map(({ tab, title }) => (
          <Anchor
            key={tab}
            title={title}
            tab={tab}
            filter={applied}
            isOpen={tab === openedTab}
            onTap={() => (tab === openedTab ? bloc.closeTab() : bloc.openTab(tab))}
          />
        ))}
      </div>
      <div ref={place} className={styles.panel}>
        {Panel && <Panel bloc={bloc} />}
      </div>
    </div>
  )
}

interface AnchorProps {
  title: string
  tab: FilterTab
  filter: FeedFilter
  isOpen: boolean
  onTap: () => void
}

function Anchor({ title, tab, filter, isOpen, onTap }: AnchorProps) {
  // Null if nothing is chosen behind this tab; the anchor then shows its title instead of the
  // choice.
  const choice = choiceBehind(tab, filter)
  // Only the closed "more" tab shows a number, and it takes the place of the arrow. With two
  // filters applied it shows 2; once opened, the count is 0 and the arrow returns.
  const count = tab === 'more' && !isOpen ? moreFilterCount(filter) : 0
  const closedArrow = choice === null ? 'unselected_close' : 'selected_close'
  // An open tab has the same arrow whether or not something is chosen; the choice matters just for
  // a closed one.
  const arrow = isOpen ? 'selected_open' : closedArrow
  return (
    <button
      type="button"
      className={styles.anchor}
      aria-expanded={isOpen}
      data-chosen={choice !== null || undefined}
      onClick={onTap}
    >
      <span>{choice ?? title}</span>
      {count > 0 ? (
        <span className={styles.count}>{count}</span>
      ) : (
        <img src={imgNoX(`ic_afflatus_filter_${arrow}_icon`)} alt="" width={7} height={5} />
      )}
    </button>
  )
}
