/*
 * Loads the courses of one category page by page. `CursorList` keeps the list, while the class
 * here supplies the request and the id that tells courses apart. The page before is handed back to
 * `requestFrom`, so the size the server named in one answer goes into the next request.
 */
import { CursorList } from '#app/blocs/cursor_list.ts'
import type { CourseSummary } from '#app/model/course_summary.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { CursorPage, OnCopy } from '#app/service/network/server_call.ts'
import type { ServerId } from '#toolkit/json_reader.ts'

interface CoursePage extends CursorPage<CourseSummary> {
  /** The page size that the server wants for the next request. */
  readonly count: number | undefined
}

/** All courses of a category. */
export class CourseListBloc extends CursorList<CourseSummary, CoursePage> {
  constructor(private readonly categoryId: ServerId) {
    super()
  }

  protected override idOf({ lessonId }: CourseSummary) {
    return lessonId
  }

  protected override async requestFrom(
    cursor: string,
    _onCopy?: OnCopy<CoursePage>,
    before?: CoursePage,
  ) {
    const answer = await HttpService.requestCollegeCourseList(
      this.categoryId,
      cursor,
      before?.count,
    )
    if (answer.failure) return answer
    const { lessonList, pcursor, count: nextCount } = answer.data
    // A reply without a cursor counts as the last page, and one without a list as an empty page.
    const page = {
      items: lessonList ?? [],
      pCursor: pcursor ?? 'no_more',
      count: nextCount ?? undefined,
    }
    return { data: page }
  }
}
