/** The label of a live lesson: announced, live or recorded, with a figure for each. */

import type { CourseSummary } from '#app/model/course_summary.ts'
import styles from '#app/pages/college/live_state_widget.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { monthAndDay } from '#app/utils/string_utils.ts'

interface StateLook {
  readonly icon: string
  /**
   * Used for both width and height in pixels, so the icons are drawn square.
   */
  readonly iconSize: number
  readonly word: string
  /**
   * Written to the data-state attribute, which gives the stylesheet a hook for each state.
   */
  readonly state: 'announced' | 'live' | 'replay'
}

/** The labels by the lesson's `liveStatus`. */
const looks: ReadonlyMap<number | null, StateLook> = new Map([
  [1, { icon: 'ic_notice.webp', iconSize: 11, word: '预告', state: 'announced' }],
  [2, { icon: 'ic_live_ongoing.gif', iconSize: 9, word: '直播', state: 'live' }],
  [3, { icon: 'ic_playback.webp', iconSize: 11, word: '回放', state: 'replay' }],
])

/**
 * A null or unlisted status finds no look. The pill is then drawn without icon, word, figure or
 * data-state, and nothing throws.
 */
export function LiveStateWidget({ summary }: { summary: CourseSummary }) {
  const look = looks.get(summary.liveStatus)
  return (
    <span className={styles.pill} data-state={look?.state}>
      <span className={styles.badge}>
        {look && (
          <img src={imgNoX(look.icon)} alt="" width={look.iconSize} height={look.iconSize} />
        )}
        {look?.word}
      </span>
      <span className={styles.figure}>{look && figureOf(summary)}</span>
    </span>
  )
}

/**
 * Called only when a look was found, so the status is 1, 2 or 3 here. An announced lesson shows
 * the day it begins; live and recorded ones show their views, so status 2 with 35 plays reads
 * 35观看.
 */
function figureOf({ liveStatus, beginTime, playTimes }: CourseSummary): string {
  if (liveStatus !== 1) return `${playTimes ?? 0}观看`
  // A missing start time is passed on as 0 and still formatted as a date.
  return `${monthAndDay(beginTime ?? 0)}开播`
}
