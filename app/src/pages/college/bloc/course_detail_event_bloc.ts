/** The store of the page of a course, with the lesson that is in the player. */

import type { CourseDetailModel, CourseLesson } from '#app/model/course_detail_model.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { type ServerFailure, serverFault } from '#app/service/network/server_call.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'

export interface OpenCourse {
  readonly detail: CourseDetailModel
  readonly currentIndex: number
  readonly currentLesson: CourseLesson
}

interface CourseContent {
  /** Null until the course has loaded. */
  readonly course: OpenCourse | null
  readonly failure: ServerFailure | null
}

const nothing: CourseContent = { course: null, failure: null }

export class CourseDetailEventBloc {
  readonly content = new Notifier(nothing)
  private readonly requests = new LatestRequest()

  constructor(private readonly courseId: ServerId | undefined) {}

  /** Loads the course and selects its first lesson. The old content stays until then. */
  async getData(): Promise<ServerFailure | null> {
    const isNewest = this.requests.begin()
    const { data, failure = serverFault } = await HttpService.loadCourseDetailInfo(this.courseId)
    const course = data ? openAt(data, 0) : null
    if (isNewest()) this.content.value = course ? { course, failure: null } : { course, failure }
    return course ? null : failure
  }

  /** Clears the page and loads the course again. */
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

/** Whether the introduction of the course has all its parts. */
export function isComplete({ lessonIntro }: CourseDetailModel): boolean {
  if (!lessonIntro?.lessonPics?.length) return false
  const { teacherNickName, teacherIntro, lessonOutline, lessonNotice } = lessonIntro
  return ![teacherNickName, teacherIntro, lessonOutline, lessonNotice].includes(null)
}
