import type { LiveStatus } from '#app/redux/state/college_live_state.ts'
import type { ServerId } from '#toolkit/json_reader.ts'

/** The page of a live lesson has closed. Lists may still show the lesson with an older status. */
export class LiveLessonLeftEvent {
  constructor(
    readonly lessonId: ServerId,
    readonly liveStatus: LiveStatus,
  ) {}
}
