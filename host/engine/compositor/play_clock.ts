/** Converts between project time and playback time, which differ by the speeds of the clips. */

import { placeClips } from '#host/engine/compositor/timeline.ts'
import type { TrackAsset } from '#proto/gen/engine/clip_pb.js'

/** A key point of the piecewise linear mapping: from here on both times run at constant rates. */
interface Change {
  readonly project: number
  readonly played: number
  /** Project seconds that pass in one second of playing. */
  readonly speed: number
}

/** All times are seconds. After the last clip, and without clips, both run at the same rate. */
export class PlayClock {
  private readonly changes: readonly Change[]

  constructor(clips: readonly TrackAsset[]) {
    const changes: Change[] = []
    let played = 0
    let project = 0
    for (const { clip, start, end } of placeClips(clips)) {
      const speed = speedOf(clip)
      changes.push({ project: start, played, speed })
      played += (end - start) / speed
      project = end
    }
    this.changes = [...changes, { project, played, speed: 1 }]
  }

  /** The playback time at this time of the project. */
  playedAt(project: number): number {
    const change = lastBefore(this.changes, (other) => other.project <= project)
    return change.played + (project - change.project) / change.speed
  }

  /** The project time at this playback time. */
  projectAt(played: number): number {
    const change = lastBefore(this.changes, (other) => other.played <= played)
    return change.project + (played - change.played) * change.speed
  }
}

/** An unset speed is 0. */
export const speedOf = ({ assetSpeed }: TrackAsset) => assetSpeed || 1

function lastBefore(changes: readonly Change[], isBefore: (change: Change) => boolean): Change {
  return changes.findLast(isBefore) ?? changes[0] ?? { project: 0, played: 0, speed: 1 }
}
