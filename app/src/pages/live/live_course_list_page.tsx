/** All live lessons, in two lists: live or announced, and recorded. */

import { useEffect, useState } from 'react'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import { PMPageWidget } from '#app/components/standard/standard_page_widget.tsx'
import { PMTabBarController } from '#app/components/standard/standard_tabbar_widget.tsx'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { LiveLessonLeftEvent } from '#app/events/live_lesson_left_event.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { recordPageShow } from '#app/logger/page_show.ts'
import type { CourseSummary } from '#app/model/course_summary.ts'
import { LiveCell } from '#app/pages/live/live_cell.tsx'
import {
  LiveCourseListDataSource,
  type LiveCourseType,
} from '#app/pages/live/live_course_list_data_source.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

/**
 * Titles, tags and pageList share one order, because the tab number indexes them all. Tab 1 reads
 * 直播回顾 on the bar but is recorded as 直播回放.
 */
const tabTitles = ['直播/预告', '直播回顾']
/** The names of the tabs in the records. */
const tags = ['直播预告', '直播回放']
const pageName = LogConstant.kPageCreativeContentLiveList

export default function LiveCourseListPage() {
  // Shows and clicks both take their tag from the tab number, so the two kinds of record agree on
  // the name.
  const logPageShow = (tab: number, shownAgain: boolean) =>
    recordPageShow(pageName, shownAgain, { tag: tags[tab] })
  return (
    <PMNavigationWidget title="直播课堂" showBottomLine>
      <PMTabBarController
        pageList={[
          <LiveCourseListTabPage key="foreshow" type="foreshow" />,
          <LiveCourseListTabPage key="replay" type="replay" />,
        ]}
        tabTitleList={tabTitles}
        colorStyle="White"
        showBottomLine
        tabClickCallBack={(tab) =>
          Logger.addClickEventLog(LogConstant.kActionClickLiveLessonListTab, { tag: tags[tab] })
        }
        pageLogCallBack={logPageShow}
      />
    </PMNavigationWidget>
  )
}

/**
 * Kept outside the component so that WindowedList is given the same function at each redraw. The
 * keys are the values of LiveCourseType, so a new type needs an entry here.
 */
const cells = {
  foreshow: (lesson: CourseSummary, index: number) => (
    <LiveCell lesson={lesson} type="foreshow" index={index} />
  ),
  replay: (lesson: CourseSummary, index: number) => (
    <LiveCell lesson={lesson} type="replay" index={index} />
  ),
}

/**
 * Each tab owns a data source, so paging and failures of one list leave the other alone. The type
 * is read only at the first render; the keys in pageList keep the two instances apart.
 */
function LiveCourseListTabPage({ type }: { type: LiveCourseType }) {
  const [dataSource] = useState(() => new LiveCourseListDataSource(type))
  useEffect(() => {
    // A lesson that was listed as announced and is over when the user leaves it refreshes both
    // lists: the first shows an older status, and the second lacks a lesson of a status that it
    // lists. If nothing has changed, no request is made.
    const visits = eventBus.on(LiveLessonLeftEvent).subscribe((lesson) => {
      if (dataSource.isOutdatedBy(lesson)) unawaited(dataSource.refresh(), 'listing live lessons')
    })
    // Without this, a closed page would go on refreshing its list at each event.
    return () => visits.unsubscribe()
  }, [dataSource])
  return (
    <PMPageWidget
      dataSource={dataSource}
      listBuilder={({ data }) => <WindowedList items={data}>{cells[type]}</WindowedList>}
    />
  )
}
