/** The results of a search for ads, with filters of their own. */

import { useEffect } from 'react'
import { searchSort, searchVideo } from '#app/blocs/inspiration_feeds.ts'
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
  useEffect(() => {
    unawaited(searchVideo.getNewData(searchKeyWords), 'searching')
    // The next search must begin without these filters and results.
    return () => {
      searchSort.reset()
      searchVideo.restart()
    }
  }, [searchKeyWords])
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
      <SortTab bloc={searchSort} />
      <InspirationFeed
        feed={searchVideo}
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
