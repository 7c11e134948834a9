/** The sections of the home tab, in the order of the server. */

import { showInspirationTab } from '#app/blocs/inspiration_tab.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import type { HomeItem } from '#app/model/home_item.ts'
import styles from '#app/pages/home/widget/home_section_list.module.css'
import { SectionTitle } from '#app/pages/home/widget/section_title.tsx'
import { AdVideos } from '#app/pages/home/widget/sections/ad_videos.tsx'
import { HotVideos } from '#app/pages/home/widget/sections/hot_videos.tsx'
import { OneClickFilms } from '#app/pages/home/widget/sections/one_click_films.tsx'
import { Report } from '#app/pages/home/widget/sections/report.tsx'
import { SelectedCases } from '#app/pages/home/widget/sections/selected_cases.tsx'
import { SelectedCourses } from '#app/pages/home/widget/sections/selected_courses.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { openMicroMovie } from '#app/routers/open_micro_movie.ts'
import { drawEach } from '#toolkit/draw_each.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/** The target of the link beside a section's title, and the name of its tap in the records. */
const more: Readonly<Record<HomeItem['mode'], readonly [open: () => void, action: string]>> = {
  goodCase: [() => showInspirationTab('cases'), LogConstant.kActionGoodCaseMore],
  goodCourses: [() => showInspirationTab('college'), LogConstant.kActionGoodCourseMore],
  bigMovie: [() => openMicroMovie(0), LogConstant.kActionGoodMovieMore],
  goodAd: [() => showInspirationTab('ads'), LogConstant.kActionGoodAdMore],
  creation: [openReports, LogConstant.kActionReportMore],
  hotVideo: [() => showInspirationTab('hotVideos'), LogConstant.kActionToviHotMore],
}

/**
 * A function declaration is hoisted, which lets the table above refer to it before this line.
 */
function openReports() {
  unawaited(appNavigator.pushNamed('plumo://dock/course'), 'opening the reports')
}

/**
 * Draws the sections in the order they are given, followed by a button that is there even when the
 * list is empty.
 */
export const HomeSectionList = ({ sections }: { sections: readonly HomeItem[] }) => (
  <>
    {drawEach(sections, (section) => {
      // The mode alone decides where the link leads and what its tap is called; the title plays no
      // part in it.
      const [open, action] = more[section.mode]
      // Records first, then opens. For a `goodCourses` section that means `kActionGoodCourseMore`,
      // followed by the college tab.
      const openMore = () => {
        Logger.addClickEventLog(action)
        open()
      }
      return (
        <section className={styles.section} data-mode={section.mode}>
          <SectionTitle title={section.title} onMore={openMore} />
          <Content section={section} onMore={openMore} />
        </section>
      )
    })}
    <button type="button" className={styles.all} onClick={() => showInspirationTab('hotVideos')}>
      全部青禾热门
      <img src="assets/images/home_title_arrow.png" alt="" width={8} height={8} />
    </button>
  </>
)

/**
 * Picks the view that fits the mode. Checking `section.mode` also narrows the type of
 * `section.items`, so each view gets its own kind of item without a cast. A new mode needs a case
 * here and an entry in `more`, whose type demands a key for each mode.
 */
function Content({ section, onMore }: { section: HomeItem; onMore: () => void }) {
  switch (section.mode) {
    case 'goodCase':
      return <SelectedCases cases={section.items} />
    case 'goodCourses':
      return <SelectedCourses courses={section.items} />
    case 'bigMovie':
      // These films receive the handler of the title's link, so the strip's own `onMore` leaves
      // the same record and opens the same place.
      return <OneClickFilms films={section.items} onMore={onMore} />
    case 'goodAd':
      return <AdVideos videos={section.items} />
    case 'creation':
      // Only the first report is shown. An empty list gives undefined here, for which `Report`
      // draws nothing, while the section keeps its title and link.
      return <Report report={section.items[0]} />
    case 'hotVideo':
      return <HotVideos videos={section.items} />
  }
}
