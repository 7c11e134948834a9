/** The three entry cards below the banners. */

import { showInspirationTab } from '#app/blocs/inspiration_tab.ts'
import { homeTopNavList } from '#app/config/data.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import styles from '#app/pages/home/widget/home_entries.module.css'
import { openMicroMovie } from '#app/routers/open_micro_movie.ts'

/**
 * The keys are the values that `leadsTo` can have in `homeTopNavList`, so an entry with a new
 * target needs a function here too.
 */
const openings = {
  ads: () => showInspirationTab('ads'),
  college: () => showInspirationTab('college'),
  microMovie: () => openMicroMovie(0),
}

export const HomeEntries = () => (
  <div className={styles.entries}>
    {homeTopNavList.map(({ title, image, leadsTo }, index) => (
      <button
        key={title}
        type="button"
        onClick={() => {
          // One tap leaves two records, by title and by position. Both are written before the
          // target opens, so they precede the record of the page's show, an order that the browser
          // test checks.
          Logger.addClickEventLog(LogConstant.kActionTab, { tab_name: title })
          Logger.addClickEventLog(LogConstant.kActionHomeButton, { index })
          openings[leadsTo]()
        }}
      >
        <img src={image} alt="" width={60} height={60} />
        {title}
      </button>
    ))}
  </div>
)
