/** The creation tab: the editor, one-click films, and the library of templates. */

import { useLayoutEffect, useState } from 'react'
import { QTabBar } from '#app/components/standard/qtab_bar.tsx'
import { CreationBloc } from '#app/pages/creation/bloc/creation_bloc.ts'
import styles from '#app/pages/creation/creation_tab_page.module.css'
import { CreationEntries } from '#app/pages/creation/widget/creation_entries.tsx'
import { TemplateFilterList } from '#app/pages/creation/widget/template_filter_list.tsx'
import { TemplateFilterPanel } from '#app/pages/creation/widget/template_filter_panel.tsx'
import { TemplateOrders } from '#app/pages/creation/widget/template_orders.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { PageScroll, PageScroller } from '#toolkit/page_scroller.tsx'

/**
 * The shared bloc outlives this component, so the chosen industry and style are still there when
 * the tab is built anew.
 */
const creation = CreationBloc.instance

/**
 * Taps on the tab bar and changes in the scroller both go through `selectIndustry`, and both parts
 * read the index back from the library. That keeps the bar, the orders and the visible list on the
 * same industry.
 */
export default function CreationTabPage() {
  // One scroll object for the life of the component; the banner and the scroller share it.
  const [scroll] = useState(() => new PageScroll())
  const { lists, choice } = useNotifier(creation.library)
  // `style` is taken out of `choice` because the effect below restarts all tabs when it changes.
  // Picking another industry makes a new `choice` with the same `style` object, so the tabs keep
  // their positions. The bloc likewise keeps the old `lists` array if the industries are
  // unchanged.
  const { industry, style } = choice
  // biome-ignore lint/correctness/useExhaustiveDependencies: another style changes the lists
  useLayoutEffect(() => scroll.restartTabs(...lists.keys()), [scroll, lists, style])

  const openFilter = () => {
    // The panel opens at the top of the lists.
    scroll.hideHeader()
    creation.openPanel()
  }

  // Undefined while there are no industries; the row of orders is left out then.
  const list = lists[industry]
  return (
    <div className={styles.page}>
      <Banner scroll={scroll} />
      <PageScroller
        scroll={scroll}
        header={<CreationEntries />}
        bar={
          <div className={styles.bar}>
            <div className={styles.industries}>
              <QTabBar
                titles={lists.map(({ industry: { name } }) => name)}
                index={industry}
                onTap={(tab) => creation.selectIndustry(tab)}
                isScrollable
                showBottomLine
              />
              <button type="button" className={styles.filter} onClick={openFilter}>
                筛选
                <img src={imgNoX('mask_plate_icon_screen')} alt="" width={11} height={11} />
              </button>
            </div>
            {list && <TemplateOrders list={list} onSort={() => scroll.restartTabs(industry)} />}
          </div>
        }
        tab={industry}
        onTab={(tab) => creation.selectIndustry(tab)}
      >
        {lists.map((templates) => (
          <TemplateFilterList key={templates.industry.id} list={templates} />
        ))}
      </PageScroller>
      <TemplateFilterPanel />
    </div>
  )
}

/** Behind the header. It fades out when that has scrolled away. */
function Banner({ scroll }: { scroll: PageScroll }) {
  // Starts as false, so the banner is visible until the scroll reports otherwise.
  const [isGone, setGone] = useState(false)
  // The arrow function hands the result of `onScroll` to React as the clean-up of the effect, so
  // braces without a return would lose it.
  useLayoutEffect(() => scroll.onScroll(({ isHeaderGone }) => setGone(isHeaderGone)), [scroll])
  // The dark top goes together with the banner.
  useDarkTop(!isGone)
  return (
    <img
      className={styles.banner}
      data-gone={isGone || undefined}
      src={imgNoX('creation_clip_img_banner')}
      alt=""
    />
  )
}
