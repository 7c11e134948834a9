/** The home tab: banners, entry cards, and sections chosen by the server. */

import { useEffect, useState } from 'react'
import { FailurePage, tellFailure } from '#app/components/standard/failure_page.tsx'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { useLoadAgain } from '#app/components/standard/use_load_again.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { HomeBloc } from '#app/pages/home/bloc/home_bloc.ts'
import styles from '#app/pages/home/home_page.module.css'
import { HomeBanners } from '#app/pages/home/widget/home_banners.tsx'
import { HomeEntries } from '#app/pages/home/widget/home_entries.tsx'
import { HomeSectionList } from '#app/pages/home/widget/home_section_list.tsx'
import { HomeTopBar } from '#app/pages/home/widget/home_top_bar.tsx'
import { ArticleItemSkeleton } from '#app/pages/home/widget/skeletons.tsx'
import { QClassicalHeader } from '#app/widgets/qrefresh/qrefresh_header.tsx'
import type { RefreshArea } from '#app/widgets/qrefresh/refresh_area.ts'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { SkeletonList } from '#app/widgets/skeleton/skeleton.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Shared and kept outside the component, so sections that were loaded before are there at once
 * when the tab is mounted again.
 */
const bloc = HomeBloc.instance

export default function HomePage() {
  // One area joins the parts: the header refreshes through it, the content div is attached to it,
  // and Sections asks it whether the content is in sight.
  const area = useRefresh()
  // State instead of a ref, because the top bar needs the element itself: setting it causes the
  // second render, in which the bar appears.
  const [scroller, setScroller] = useState<HTMLElement | null>(null)
  useEffect(() => {
    // The result is ignored here, since Sections reads the failure from the notifier. A refresh by
    // the user passes its result to tellFailure instead, because old sections would otherwise hide
    // the failure.
    unawaited(bloc.getData(), 'loading the home tab')
    Logger.addElementShowEventLog(LogConstant.kActionHomeButton, { storageKey: 'home_button' })
  }, [])
  return (
    <div className={styles.page}>
      <div ref={setScroller} className={styles.scroller}>
        <div ref={area.attach}>
          <QClassicalHeader
            area={area}
            onRefresh={() => tellFailure(bloc.getData())}
            isAutoOffset
          />
          <HomeBanners />
          <HomeEntries />
          <Sections area={area} />
        </div>
      </div>
      {scroller && <HomeTopBar scroller={scroller} />}
    </div>
  )
}

/**
 * Chooses between sections, an empty page, placeholders and a failure page. The order of the
 * checks matters: existing content wins over a failure, so a failed refresh doesn't wipe the tab.
 */
function Sections({ area }: { area: RefreshArea }) {
  const { items, failure } = useNotifier(bloc.sections)
  // Has to stay above the returns, as hooks must run in the same order at each render. The
  // condition holds only when old content is shown after a failed request; without content, the
  // failure page offers its own retry.
  useLoadAgain(
    items !== null && failure !== null,
    () => area.inSight(),
    () => bloc.getData(),
  )
  if (items?.length) return <HomeSectionList sections={items} />
  // Only an empty array gets here: the server answered, but with no sections.
  if (items) {
    return (
      <PMEmptyPage
        type="NoContent"
        buttonTitle="刷新"
        onRefresh={() => unawaited(tellFailure(bloc.getData()), 'loading the home tab again')}
        height={380}
        noNavBarOffset
      />
    )
  }
  // Neither content nor failure means that the first answer is still awaited. A retry comes back
  // here too, because getData clears the failure before it sends the request.
  if (!failure) {
    return (
      <div className={styles.skeletons}>
        <SkeletonList>
          <ArticleItemSkeleton />
        </SkeletonList>
      </div>
    )
  }
  // The failure is already on the page, so the retry hands over the plain result without
  // tellFailure.
  return (
    <FailurePage failure={failure} height={380} noNavBarOffset onRetry={() => bloc.getData()} />
  )
}
