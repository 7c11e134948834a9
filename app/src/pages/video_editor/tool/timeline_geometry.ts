/**
 * How long things are on the timeline, in CSS pixels. The time unit, the timeline's zoom, is how many
 * seconds of user time 45 pixels stand for.
 */

import { userTimeRange, type VideoEditorUserTimeRange } from '#app/model/video_editor_time_range.ts'
import {
  assetIdOf,
  displayRangeOf,
  type ProjectElement,
} from '#app/pages/video_editor/models/project_element.ts'
import * as VideoEditorTimeTool from '#app/pages/video_editor/tool/video_editor_time.ts'
import { SecondBottomSheetType } from '#app/redux/state/editor_sheets.ts'
import {
  checkKeyType,
  keyByType,
  type TrackDisplayKey,
  VideoEditorTrackType,
} from '#app/redux/state/track_display_key.ts'
import type { VideoEditorPageState } from '#app/redux/state/video_editor_page_state.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import type { PhoneScreen } from '#toolkit/screen.ts'

/** An edge that is being dragged; widths without it are those before the drag. */
export type EdgeDrag = Pick<VideoEditorPageState, 'movingKey' | 'movedPosition' | 'isLeftMoved'>

const kTimeUnitWidth = 45
/** A clip's share of the gap to its neighbour. */
const kClipGap = 2.5
const kElementGap = 4

export const oneFrameTime = 1 / 30

/** Time units that the ruler's marks can stand apart, in ascending order. */
export const checkList: readonly number[] = [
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

/** Of one cell of the ruler: two time units, less the mark. */
export const timeWidth = (isFirst: boolean): number => 2 * kTimeUnitWidth - (isFirst ? 1.5 : 3)

export const totalContentScrollWidth = (
  project: VideoProjectWrapper,
  timeUnit: number,
  margin: number,
): number =>
  itemWidthForTime(VideoEditorTimeTool.totalDurationInUserTime(project).duration, timeUnit) + margin

/** Of a clip of the main track. */
export function trackWidth(
  project: VideoProjectWrapper,
  index: number,
  timeUnit: number,
  drag?: EdgeDrag,
): number {
  const clip = project.trackAssets[index]
  if (!clip) return 0
  const key = keyByType(VideoEditorTrackType.Video, assetIdOf(clip))
  const isOuter = index === 0 || index === project.trackAssets.length - 1
  const moved = drag?.movingKey === key ? drag.movedPosition : 0
  return barWidth(project, clip, timeUnit, moved, isOuter ? kClipGap : 2 * kClipGap)
}

export const updateVideoTrackWidthList = (
  project: VideoProjectWrapper,
  timeUnit: number,
  drag?: EdgeDrag,
): number[] => project.trackAssets.map((_, index) => trackWidth(project, index, timeUnit, drag))

/** Of a sound, a subtitle or an effect. One that is dragged by its left edge keeps its width. */
export function assetWidth(
  project: VideoProjectWrapper,
  key: TrackDisplayKey,
  element: ProjectElement,
  timeUnit: number,
  drag?: EdgeDrag,
): number {
  const moved = drag?.movingKey === key && !drag.isLeftMoved ? drag.movedPosition : 0
  return barWidth(project, element, timeUnit, moved, kElementGap)
}

function barWidth(
  project: VideoProjectWrapper,
  element: ProjectElement,
  timeUnit: number,
  moved: number,
  gap: number,
): number {
  const shown = VideoEditorTimeTool.displayRangeInUserTime(displayRangeOf(element), project)
  const { duration } = userTimeRange(0, shown.duration + durationForWidth(moved, timeUnit))
  return Math.max(0, itemWidthForTime(duration, timeUnit) - gap)
}

/** The height of the playhead's line over one, two or three rows. */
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

/** What stands above the timeline's rows. */
export const topSpaceForTrans = ({ width, insetTop }: PhoneScreen): number =>
  (width * 682) / 750 + insetTop + 35 + 80 + 136

/** How far the rows must move up so that the row of transitions has its 82 pixels. */
export const shouldTransSpace = (screen: PhoneScreen): number =>
  Math.max(0, 82 - (screen.height - topSpaceForTrans(screen) - screen.insetBottom))

/** The seconds for which the timeline is drawn: those in view, and as much again around them. */
export function realShowTime(
  currentTime: VideoEditorUserTimeRange,
  timeUnit: number,
  screenWidth: number,
): readonly [from: number, to: number] {
  const reach = 0.75 * durationForWidth(screenWidth, timeUnit)
  return [Math.max(0, currentTime.start - reach), currentTime.start + reach]
}

/** As "mm:ss". */
export function timeFormatter(seconds: number): string {
  const whole = Math.trunc(seconds)
  const parts = [Math.trunc(whole / 60), whole % 60]
  return parts.map((part) => String(part).padStart(2, '0')).join(':')
}
