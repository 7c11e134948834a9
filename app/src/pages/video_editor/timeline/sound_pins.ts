/** The pins for sound effects and recordings, which share a row. */

import { SecondBottomSheetType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import {
  displayRangeOf,
  type ProjectElement,
} from '#app/pages/video_editor/project/project_element.ts'
import { getThirdRowDataList } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { displayRangeInSDKTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import { durationForWidth } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import type { PMVideoAudioAssetModel } from '#proto/gen/saved_project_pb.js'

export const shouldShowSubAssets = (
  sounds: readonly PMVideoAudioAssetModel[],
  sheet: SecondBottomSheetType,
): boolean =>
  (sheet === SecondBottomSheetType.None || sheet === SecondBottomSheetType.Music) &&
  getThirdRowDataList(sounds).length > 0

/**
 * The offsets of the sounds in the shared row, in pixels. Sounds that start at the same place are
 * stacked like cards.
 */
export function checkSameTimeList<Element extends ProjectElement>(
  elements: readonly Element[],
  timeUnit: number,
): ReadonlyMap<Element, number> {
  const onePixel = durationForWidth(1, timeUnit)
  const groups: { readonly start: number; readonly elements: Element[] }[] = []
  for (const element of elements) {
    const { start } = displayRangeInSDKTime(displayRangeOf(element))
    const group = groups.find((other) => Math.abs(other.start - start) <= onePixel)
    if (group) group.elements.push(element)
    else groups.push({ start, elements: [element] })
  }
  return new Map(
    groups.flatMap(({ elements }) =>
      elements.map((element, index) => [element, 6 * (elements.length - index)] as const),
    ),
  )
}
