/** One course, and which of its lessons is in the player. */

import type { CourseDetailModel, CourseLesson } from '#app/model/course_detail_model.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { type ServerFailure, serverFault } from '#app/service/network/server_call.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'

export interface OpenCourse {
  readonly detail: CourseDetailModel
  readonly currentIndex: number
  readonly currentLesson: CourseLesson
}

interface CourseContent {
  /** Null until it has come. */
  readonly course: OpenCourse | null
  readonly failure: ServerFailure | null
}

const nothing: CourseContent = { course: null, failure: null }

export class CourseDetailEventBloc {
  readonly content = new Notifier(nothing)
  private readonly requests = new LatestRequest()

  constructor(private readonly courseId: number | undefined) {}

  /** Begins with the first lesson. What is shown stays until the course has come or failed. */
  async getData(): Promise<ServerFailure | null> {
    const isNewest = this.requests.begin()
    const { data, failure = serverFault } = await HttpService.loadCourseDetailInfo(this.courseId)
    const course = data ? openAt(data, 0) : null
    if (isNewest()) this.content.value = course ? { course, failure: null } : { course, failure }
    return course ? null : failure
  }

  /** Begins anew, as if the page had just been opened. */
  refresh(): Promise<ServerFailure | null> {
    this.content.value = nothing
    return this.getData()
  }

  showLesson(index: number): void {
    const { course } = this.content.value
    const next = course && openAt(course.detail, index)
    if (next) this.content.value = { course: next, failure: null }
  }
}

function openAt(detail: CourseDetailModel, currentIndex: number): OpenCourse | null {
  const currentLesson = detail.lessons[currentIndex]
  return currentLesson ? { detail, currentIndex, currentLesson } : null
}

/** Whether all is there that the introduction of a course tells. */
export function isComplete({ lessonIntro }: CourseDetailModel): boolean {
  if (!lessonIntro?.lessonPics?.length) return false
  const { teacherNickName, teacherIntro, lessonOutline, lessonNotice } = lessonIntro
  return ![teacherNickName, teacherIntro, lessonOutline, lessonNotice].includes(null)
}
