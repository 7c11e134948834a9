import type { LiveStatus } from '#app/redux/state/college_live_state.ts'

/** The page of a live lesson has closed. Lists may still show the lesson with an older status. */
export class LiveLessonLeftEvent {
  constructor(
    readonly lessonId: number,
    readonly liveStatus: LiveStatus,
  ) {}
}
