/** What the college begins with: groups of courses, chosen and ordered by the server. */

import type { LiveLessonLeftEvent } from '#app/events/live_lesson_left_event.ts'
import type { CollegeHomeData, CourseCategory } from '#app/model/college_home_data.ts'
import type { CourseSummary } from '#app/model/course_summary.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { type ServerFailure, serverFault } from '#app/service/network/server_call.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** Chosen for an industry, by well-known teachers, or live. */
export type GroupKind = 'industry' | 'authority' | 'live'

export interface ShownGroup {
  readonly kind: GroupKind
  readonly category: CourseCategory
  readonly lessons: readonly CourseSummary[]
}

interface CollegeContent {
  /** Null until any have come. */
  readonly groups: readonly ShownGroup[] | null
  /** Why there are no newer ones. */
  readonly failure: ServerFailure | null
}

/** By the ids of their categories. */
const kinds: ReadonlyMap<number | null, GroupKind> = new Map([
  [1, 'industry'],
  [2, 'authority'],
  [3, 'live'],
])

export class CollegeBloc {
  readonly content = new Notifier<CollegeContent>({ groups: null, failure: null })
  private readonly requests = new LatestRequest()

  /** What is stored of the last time comes first. Fulfils when the new groups have come or failed. */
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

  /** Whether the lesson is shown with another status. */
  isOutdatedBy({ lessonId, liveStatus }: LiveLessonLeftEvent): boolean {
    const live = this.content.value.groups?.filter(({ kind }) => kind === 'live') ?? []
    const shown = live.flatMap(({ lessons }) => lessons)
    return shown.some((lesson) => lesson.lessonId === lessonId && lesson.liveStatus !== liveStatus)
  }
}

/** Null for a college without courses, where something must have gone wrong. */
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
