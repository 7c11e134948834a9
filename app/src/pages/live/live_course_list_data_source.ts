import { PMListDataSource } from '#app/components/standard/standard_page_model.ts'
import type { LiveLessonLeftEvent } from '#app/events/live_lesson_left_event.ts'
import type { CourseSummary } from '#app/model/course_summary.ts'
import { LiveStatus } from '#app/redux/state/college_live_state.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { serverFault } from '#app/service/network/server_call.ts'

/** `foreshow`: lessons that are live or announced. `replay`: recorded ones. */
export type LiveCourseType = 'foreshow' | 'replay'

const statesOf: Readonly<Record<LiveCourseType, readonly LiveStatus[]>> = {
  foreshow: [LiveStatus.announced, LiveStatus.live],
  replay: [LiveStatus.over],
}

export class LiveCourseListDataSource extends PMListDataSource<CourseSummary> {
  constructor(private readonly type: LiveCourseType) {
    super()
  }

  /** Whether the list lacks the lesson, or shows it with an older status. */
  isOutdatedBy({ lessonId, liveStatus }: LiveLessonLeftEvent): boolean {
    const listed = this.items.find((lesson) => lesson.lessonId === lessonId)
    return listed ? listed.liveStatus !== liveStatus : statesOf[this.type].includes(liveStatus)
  }

  protected override idOf({ lessonId }: CourseSummary) {
    return lessonId
  }

  protected override async loadData(_isRefresh: boolean, from: string) {
    const answer = await HttpService.requestLiveCourseList(statesOf[this.type], from)
    if (answer.failure) return answer
    const { lessonList: data, pcursor } = answer.data
    if (!data) return { failure: serverFault }
    // Without a cursor the next request would bring the first page again.
    const cursor = pcursor ?? 'no_more'
    return { ...answer, data: { data, cursor, hasMore: cursor !== 'no_more' } }
  }
}
