/** Plays the parts of a recorded lesson one after the other. A lesson that is on has only one. */

import { logTag } from '#app/pages/live/live_log.ts'
import { liveVideosOf } from '#app/redux/state/college_live_state.ts'
import { store } from '#app/redux/store.ts'
import * as QLog from '#app/utils/q_log.ts'
import { Notifier } from '#toolkit/notifier.ts'

const videosOfLesson = () => liveVideosOf(store.getState().collegeLiveState)

export class LivePlaylist {
  /** The address of the video in the player. */
  readonly currentVideo = new Notifier<string | null>(null)
  /** The parts that could not be opened since one was played to its end. */
  private lostParts: readonly string[] = []

  playFirstPart(): void {
    this.lostParts = []
    this.currentVideo.value = videosOfLesson()[0] ?? null
  }

  playNextPart(): void {
    this.lostParts = []
    this.openNextPart()
  }

  /**
   * Goes on after a part that cannot be opened, such as one that the server no longer has, and
   * returns whether there is another. If none of them can be opened, the first one stays and can be
   * tried again.
   */
  skipPart(): boolean {
    const { value: part } = this.currentVideo
    // Without a network nothing is lost: the part goes on when it is back.
    if (!part || !store.getState().linkConnected) return false
    if (this.lostParts.includes(part)) {
      this.lostParts = []
      return false
    }
    this.lostParts = [...this.lostParts, part]
    if (this.openNextPart()) return true
    this.currentVideo.value = this.lostParts[0] ?? part
    return false
  }

  private openNextPart(): boolean {
    const { value } = this.currentVideo
    const videos = videosOfLesson()
    const next = value ? videos[videos.indexOf(value) + 1] : undefined
    QLog.d(next ? `play next video: ${next}` : 'next video not found', logTag)
    if (next) this.currentVideo.value = next
    return next !== undefined
  }
}
