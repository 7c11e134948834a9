/** The results of a search for ads, with filters of their own. */

import { useEffect, useState } from 'react'
import { SortTabBloc } from '#app/blocs/sort_tab_bloc.ts'
import { VideoListBloc } from '#app/blocs/video_list_bloc.ts'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { PMSearchBar } from '#app/components/standard/standard_search_widget.tsx'
import styles from '#app/pages/afflatus/afflatus_search_result_page.module.css'
import { InspirationFeed } from '#app/pages/afflatus/inspiration_feed.tsx'
import { SortTab } from '#app/pages/afflatus/widget/sort_tab.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Closes with the words for another search, or without any if the user is done searching. */
export default function AfflatusSearchResultPage({ searchKeyWords = '' }) {
  const { close } = useRoute()
  // Of this page alone: the next search may begin while the page is still leaving.
  const [filterBar] = useState(() => new SortTabBloc())
  const [feed] = useState(() => new VideoListBloc(filterBar))
  useEffect(() => unawaited(feed.getNewData(searchKeyWords), 'searching'), [feed, searchKeyWords])
  useEffect(() => () => filterBar.closeTab(), [filterBar])
  return (
    <div className={styles.page}>
      <div className={styles.top}>
        <div className={styles.search}>
          <PMSearchBar
            text={searchKeyWords}
            onTap={() => close(searchKeyWords)}
            onCancel={() => close('')}
          />
        </div>
        <button
          type="button"
          className={styles.cancel}
          onClick={() => appNavigator.popUntil(({ name }) => name === '/')}
        >
          取消
        </button>
      </div>
      <SortTab bloc={filterBar} />
      <InspirationFeed
        feed={feed}
        keyword={searchKeyWords}
        empty={<NothingFound keyword={searchKeyWords} />}
      />
    </div>
  )
}

function NothingFound({ keyword }: { keyword: string }) {
  if (!keyword) return <PMEmptyPage type="NoContent" title="没有搜索到相关内容" />
  return (
    <p className={styles.nothing}>
      没有搜索到"<b>{keyword}</b>"相关内容
    </p>
  )
}
