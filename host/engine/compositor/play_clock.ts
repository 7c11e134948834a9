/** Leads from the time of a project to the time that passes while it is played, and back. */

import { placeClips } from '#host/engine/compositor/timeline.ts'
import type { TrackAsset } from '#proto/gen/engine/clip_pb.js'

/** From here on both times run at their rates. */
interface Change {
  readonly project: number
  readonly played: number
  /** Project seconds that pass in one second of playing. */
  readonly speed: number
}

/** All times are seconds. After the last clip, and without clips, both times run alike. */
export class PlayClock {
  private readonly changes: readonly Change[]

  constructor(clips: readonly TrackAsset[]) {
    const changes: Change[] = []
    let played = 0
    let project = 0
    for (const { clip, start, end } of placeClips(clips)) {
      const speed = clip.assetSpeed || 1
      changes.push({ project: start, played, speed })
      played += (end - start) / speed
      project = end
    }
    this.changes = [...changes, { project, played, speed: 1 }]
  }

  /** How long the project has been played when it is at this time. */
  playedAt(project: number): number {
    const change = lastBefore(this.changes, (other) => other.project <= project)
    return change.played + (project - change.project) / change.speed
  }

  /** Where the project is after it has been played for so long. */
  projectAt(played: number): number {
    const change = lastBefore(this.changes, (other) => other.played <= played)
    return change.project + (played - change.played) * change.speed
  }
}

function lastBefore(changes: readonly Change[], isBefore: (change: Change) => boolean): Change {
  return changes.findLast(isBefore) ?? changes[0] ?? { project: 0, played: 0, speed: 1 }
}
