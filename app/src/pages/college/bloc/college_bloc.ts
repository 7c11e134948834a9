/** The content of the college's first page: groups of courses, in the order of the server. */

import type { LiveLessonLeftEvent } from '#app/events/live_lesson_left_event.ts'
import type { CollegeHomeData, CourseCategory } from '#app/model/college_home_data.ts'
import type { CourseSummary } from '#app/model/course_summary.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { type ServerFailure, serverFault } from '#app/service/network/server_call.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** Courses for an industry, courses by well-known teachers, or live lessons. */
export type GroupKind = 'industry' | 'authority' | 'live'

export interface ShownGroup {
  readonly kind: GroupKind
  readonly category: CourseCategory
  readonly lessons: readonly CourseSummary[]
}

interface CollegeContent {
  /** Null until the first groups have come. */
  readonly groups: readonly ShownGroup[] | null
  /** The failure of the last request, if it has failed. */
  readonly failure: ServerFailure | null
}

/** The kinds by the ids of their categories. */
const kinds: ReadonlyMap<ServerId | null, GroupKind> = new Map([
  [1n, 'industry'],
  [2n, 'authority'],
  [3n, 'live'],
])

export class CollegeBloc {
  readonly content = new Notifier<CollegeContent>({ groups: null, failure: null })
  private readonly requests = new LatestRequest()

  /** Shows the stored content first. Resolves when the new groups have come or failed. */
  async getData(): Promise<ServerFailure | null> {
    const isNewest = this.requests.begin()
    const show = (groups: CollegeContent['groups'], failure: ServerFailure | null = null) => {
      if (isNewest()) this.content.value = { groups, failure }
      return failure
    }
    const { groups } = this.content.value
    show(groups)
    const { data, failure, outdatedBy } = await HttpService.requestCollegeHomeData(
      groups ? undefined : (copy) => show(groupsOf(copy)),
    )
    const newGroups = data && !outdatedBy ? groupsOf(data) : null
    if (newGroups) return show(newGroups)
    return show(this.content.value.groups, failure ?? outdatedBy ?? serverFault)
  }

  /** Whether the content shows the lesson with an older status. */
  isOutdatedBy({ lessonId, liveStatus }: LiveLessonLeftEvent): boolean {
    const live = this.content.value.groups?.filter(({ kind }) => kind === 'live') ?? []
    const shown = live.flatMap(({ lessons }) => lessons)
    return shown.some((lesson) => lesson.lessonId === lessonId && lesson.liveStatus !== liveStatus)
  }
}

/** Null if there are no courses at all, which must be a fault of the server. */
export function groupsOf(data: CollegeHomeData): readonly ShownGroup[] | null {
  const { orderConfig, industrySelection, autority, live } = data
  if (!industrySelection && !autority) return null
  const groups = new Map(Object.entries({ industrySelection, autority, live }))
  return (orderConfig ?? []).flatMap(({ key, display }) => {
    const { category, lessonList } = (display && groups.get(key ?? '')) || {}
    const kind = kinds.get(category?.categoryId ?? null)
    return category && kind && lessonList?.length ? [{ kind, category, lessons: lessonList }] : []
  })
}
