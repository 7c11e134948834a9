/** The college's tab of the inspiration page: groups of courses and of live lessons. */

import { type ReactNode, useEffect, useState } from 'react'
import { FailurePage, tellFailure } from '#app/components/standard/failure_page.tsx'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { useLoadAgain } from '#app/components/standard/use_load_again.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { LiveLessonLeftEvent } from '#app/events/live_lesson_left_event.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import type { CourseCategory } from '#app/model/college_home_data.ts'
import type { CourseSummary } from '#app/model/course_summary.ts'
import {
  CollegeBloc,
  type GroupKind,
  type ShownGroup,
} from '#app/pages/college/bloc/college_bloc.ts'
import styles from '#app/pages/college/college_page.module.css'
import { CourseCard, LiveCard } from '#app/pages/college/lesson_card.tsx'
import { CourseRow } from '#app/pages/college/lesson_row.tsx'
import { SectionTitle } from '#app/pages/home/widget/section_title.tsx'
import { CaseSkeleton } from '#app/pages/home/widget/skeletons.tsx'
import {
  openCourse,
  openCourseList,
  openLiveCourseList,
  openLiveLesson,
} from '#app/routers/college_pages.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { QClassicalHeader } from '#app/widgets/qrefresh/qrefresh_header.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { SkeletonList } from '#app/widgets/skeleton/skeleton.tsx'
import { deviceInfo } from '#platform/device_info.ts'
import { drawEach } from '#toolkit/draw_each.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Shows one of four views: a failure page, a skeleton, an empty page or the groups. The order of
 * the early returns matters, since null groups mean that nothing has been loaded yet, while an
 * empty array is a finished answer without courses.
 */
export function CollegePage() {
  const [bloc] = useState(() => new CollegeBloc())
  const { groups, failure } = useNotifier(bloc.content)
  const area = useRefresh()
  // Loads once on mounting and then listens for visits to live lessons that have ended. The bloc
  // decides whether the lesson makes the shown groups outdated, so leaving a lesson does not by
  // itself cause a request.
  useEffect(() => {
    unawaited(bloc.getData(), 'loading the college')
    const visits = eventBus.on(LiveLessonLeftEvent).subscribe((lesson) => {
      if (bloc.isOutdatedBy(lesson)) unawaited(bloc.getData(), 'loading the college again')
    })
    // Ends the subscription with the page; otherwise the bus would keep calling a bloc whose page
    // is gone.
    return () => visits.unsubscribe()
  }, [bloc])
  // The condition covers a failed load while older groups are still held. A failure of the first
  // load is excluded, because that case has a page with a retry of its own.
  useLoadAgain(
    groups !== null && failure !== null,
    () => area.inSight(),
    () => bloc.getData(),
  )

  // Reached only while there are no groups at all. Once some have been loaded, a later failure
  // falls through and the old groups stay visible.
  if (!groups && failure) {
    return <FailurePage failure={failure} noNavBarOffset onRetry={() => bloc.getData()} />
  }
  // Neither groups nor a failure, so the first answer is still awaited.
  if (!groups) {
    return (
      <SkeletonList>
        <CaseSkeleton />
      </SkeletonList>
    )
  }
  if (groups.length === 0) {
    return (
      <PMEmptyPage
        type="NoContent"
        title="还没有课程"
        buttonTitle="刷新"
        onRefresh={() => unawaited(tellFailure(bloc.getData()), 'loading the college again')}
        noNavBarOffset
      />
    )
  }
  // The refresh area is attached to this element, and its header is drawn here too, so pulling to
  // refresh belongs to the view with groups. The empty page offers a button instead.
  return (
    <div ref={area.attach} className={styles.page}>
      <QClassicalHeader area={area} onRefresh={() => tellFailure(bloc.getData())} />
      {drawEach(groups, (group) => (
        <Group group={group} />
      ))}
    </div>
  )
}

/**
 * Everything in which the kinds of groups differ, so that Group itself needs hardly any case of
 * its own.
 */
interface GroupLook {
  /**
   * Begins with a capital because JSX treats a lower-case tag as an HTML element, and Group uses
   * this value as a tag.
   */
  readonly Lesson: (props: { lesson: CourseSummary; onTap: () => void }) => ReactNode
  readonly open: (lesson: CourseSummary) => void
  readonly openMore: (category: CourseCategory) => void
  /** The names of taps on a lesson and on "更多" in the records, and the name of the lesson's id. */
  readonly records: readonly [lesson: string, more: string, id: string]
}

/**
 * Typed as a Record over GroupKind, so a new kind fails to compile until it gets an entry here.
 * Courses of both kinds open the same pages and differ in their look and their log names; live
 * lessons have their own routes.
 */
const looks: Readonly<Record<GroupKind, GroupLook>> = {
  industry: {
    Lesson: CourseCard,
    open: openCourse,
    openMore: openCourseList,
    records: [
      LogConstant.kActionClickCourseIndustryItem,
      LogConstant.kActionClickCourseIndustryMore,
      'industry_id',
    ],
  },
  authority: {
    Lesson: CourseRow,
    open: openCourse,
    openMore: openCourseList,
    records: [LogConstant.kActionClickCourseItem, LogConstant.kActionClickCourseMore, 'course_id'],
  },
  live: {
    Lesson: LiveCard,
    open: openLiveLesson,
    openMore: openLiveCourseList,
    records: [
      LogConstant.kActionClickLiveLessonCard,
      LogConstant.kActionClickLiveLessonMore,
      'lessonid',
    ],
  },
}

/**
 * Looks up the kind once and draws the title and lessons from that entry. The authority kind
 * leaves out the grid class because its lessons are rows, not cards.
 */
function Group({ group: { kind, category, lessons } }: { group: ShownGroup }) {
  const { Lesson, open, openMore, records } = looks[kind]
  const [tapOnLesson, tapOnMore, id] = records
  return (
    <section className={styles.group} data-kind={kind}>
      <SectionTitle
        title={category.categoryName}
        label={isFree(category) && <FreeLabel />}
        onMore={() => {
          Logger.addClickEventLog(tapOnMore)
          openMore(category)
        }}
      />
      <div className={kind === 'authority' ? undefined : styles.grid}>
        {drawEach(lessons, (lesson, index) => (
          <Lesson
            lesson={lesson}
            onTap={() => {
              // The computed key takes the name from the entry: an industry course with id 7 in
              // position 2 is logged as industry_id 7 and index 2. The log call comes before the
              // page is opened.
              Logger.addClickEventLog(tapOnLesson, { [id]: lesson.lessonId, index })
              open(lesson)
            }}
          />
        ))}
      </div>
    </section>
  )
}

/**
 * All three conditions must hold: promotion type 1 with a name shows the label on Android, but the
 * same category shows none on iOS. The name serves only as a test here, since the label is a fixed
 * picture.
 */
const isFree = ({ promotionType, promotionName }: CourseCategory) =>
  promotionType === 1 && promotionName !== null && deviceInfo().platform !== 'ios'

const FreeLabel = () => (
  <img className={styles.free} src={imgNoX('label_free')} alt="限时免费" width={73} height={19} />
)
