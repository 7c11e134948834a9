/** The slots of a template as the user sees them. */

import { isFaceReplace } from '#app/pages/media/pick_model.ts'
import type { MvAssetModel, MvReplaceableAsset } from '#proto/gen/template_pb.js'

/** One face fills all slots of its template, so that the user sees only the first slot. */
export const slotsForUser = (model: MvAssetModel): readonly MvReplaceableAsset[] =>
  isFaceReplace(model) ? model.replaceableAssets.slice(0, 1) : model.replaceableAssets

/**
 * The slot that is marked at a time: the last one whose time has come, at first the first one. If
 * that is not visible, but another slot is, the visible one.
 */
export function slotAt(seconds: number, model: MvAssetModel): number | undefined {
  const slots = slotsForUser(model)
  const times = model.timeOfUserPictures.slice(0, slots.length)
  if (times.length === 0) return undefined
  const latest = Math.max(
    0,
    times.findLastIndex((start) => start <= seconds),
  )
  const isSeen = ({ visibleTime }: MvReplaceableAsset) =>
    visibleTime.some(({ startTime, endTime }) => startTime <= seconds && seconds < endTime)
  const seen = slots.findIndex(isSeen)
  return seen < 0 || slots.slice(latest, latest + 1).some(isSeen) ? latest : seen
}
