/**
 * Converts between time and CSS pixels on the timeline. The zoom is given as the time unit: the
 * seconds of user time in 45 pixels.
 */

import { SecondBottomSheetType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import {
  checkKeyType,
  type TrackDisplayKey,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { oneFrameTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { type PhoneScreen, upright } from '#toolkit/screen.ts'

const kTimeUnitWidth = 45

/** The possible intervals between the ruler's ticks, in seconds and ascending order. */
const checkList: readonly number[] = [
  ...[1, 2.5, 5, 7.5, 15].map((frames) => frames * oneFrameTime),
  ...[1, 1.5, 2.5, 5, 10, 20],
]
const [shortestUnit = oneFrameTime, longestUnit = 20] = [checkList[0], checkList.at(-1)]

export const currentWidthPreSecond = (timeUnit: number): number => kTimeUnitWidth / timeUnit

export const itemWidthForTime = (seconds: number, timeUnit: number): number =>
  seconds * currentWidthPreSecond(timeUnit)

export const durationForWidth = (width: number, timeUnit: number): number =>
  width / currentWidthPreSecond(timeUnit)

export const checkTimeUnit = (timeUnit: number): number =>
  Math.min(Math.max(timeUnit, shortestUnit), longestUnit)

/** The next step of the ladder. */
export const maxTimeInterval = (seconds: number): number =>
  checkList.find((step) => step >= seconds) ?? longestUnit

/** The height of the playhead's line, over one, two or three rows. */
export function staticVerLineHeight(
  project: VideoProjectWrapper,
  selectedKey: TrackDisplayKey | undefined,
  sheet: SecondBottomSheetType,
): number {
  const { Text, Filter } = SecondBottomSheetType
  if (sheet === Text && project.subtitleAssets.length === 0) return 64
  if (sheet === Filter && project.videoEffects.length === 0) return 64
  const { MusicEffect, Record } = VideoEditorTrackType
  return [MusicEffect, Record].includes(checkKeyType(selectedKey)) ? 146 : 105
}

/**
 * The distance by which the rows below the clips must move up, so that a panel leaves 82 pixels of
 * the timeline below the clips.
 */
export function shouldTransSpace(screen: PhoneScreen): number {
  const { height, insetTop, insetBottom } = screen
  const above = (upright(screen).width * 682) / 750 + insetTop + 35 + 80 + 136
  return Math.max(0, 82 - (height - above - insetBottom))
}
