import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import type { CourseSummary } from '#app/model/course_summary.ts'
import { LiveStateWidget } from '#app/pages/college/live_state_widget.tsx'
import styles from '#app/pages/live/live_cell.module.css'
import type { LiveCourseType } from '#app/pages/live/live_course_list_data_source.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface LiveCellProps {
  lesson: CourseSummary
  type: LiveCourseType
  index: number
}

/** A live lesson in a list. */
export function LiveCell({ lesson, type, index }: LiveCellProps) {
  const { lessonId, title, teacherNickName, teacherPosition, playTimes, coverUrl } = lesson
  const element =
    type === 'replay'
      ? LogConstant.kPageCourseLiveListReviewCard
      : LogConstant.kPageCourseLiveListCard
  const params = { index, lessonid: lessonId ?? '' }
  const open = () => {
    Logger.addClickEventLog(element, params)
    const opened = appNavigator.pushNamed('plumo://dock/college/liveDetail', {
      lessonId: String(lessonId),
    })
    unawaited(opened, 'opening a live lesson')
  }
  return (
    <LoggerElementObserver
      element={element}
      storageKey={`live_list_${index}_${lessonId ?? ''}`}
      params={params}
    >
      <button type="button" className={styles.cell} onClick={open}>
        <span className={styles.texts}>
          <b>{title}</b>
          <span className={styles.teacher}>
            <span>{teacherNickName}</span>
            {teacherPosition && <span>{teacherPosition}</span>}
          </span>
          {type === 'replay' ? (
            <span className={styles.views}>{playTimes ?? 0}观看</span>
          ) : (
            <LiveStateWidget summary={lesson} />
          )}
        </span>
        <span className={styles.cover}>
          {coverUrl && <VyImage key={coverUrl} src={coverUrl} />}
        </span>
      </button>
    </LoggerElementObserver>
  )
}
