/** The common fields of clips, sounds, subtitles and effects: a file, and a place in time. */

import { create, type Message } from '@bufbuild/protobuf'
import { changed } from '#proto/changed.ts'
import {
  type PMTimeRangeModel,
  PMTimeRangeModelSchema,
  type PMVideoAssetModel,
  PMVideoAssetModelSchema,
} from '#proto/gen/saved_element_pb.js'

export interface ProjectElement extends Message {
  base?: PMVideoAssetModel | undefined
}

/**
 * A time that is left out keeps its old value.
 */
interface Times {
  readonly startTime?: number
  readonly duration?: number
}

/**
 * Shared by all elements without a range, so nobody may write to it.
 */
const noTime = create(PMTimeRangeModelSchema)

/**
 * Elements without a base all get 0, and so count as equal when ids are compared.
 */
export const assetIdOf = (element: ProjectElement): bigint => element.base?.assetId ?? 0n

/**
 * Compares the stored ids directly: an element without a base is not found under 0, although
 * `assetIdOf` gives 0 for it.
 */
export const findById = <Element extends ProjectElement>(
  elements: readonly Element[],
  assetId: bigint | undefined,
): Element | undefined => elements.find((element) => element.base?.assetId === assetId)

export const clipRangeOf = (element: ProjectElement): PMTimeRangeModel =>
  element.base?.clipRange ?? noTime

export const displayRangeOf = (element: ProjectElement): PMTimeRangeModel =>
  element.base?.displayRange ?? noTime

export const withClipRange = <Element extends ProjectElement>(element: Element, times: Times) =>
  withRange(element, 'clipRange', times)

export const withDisplayRange = <Element extends ProjectElement>(element: Element, times: Times) =>
  withRange(element, 'displayRange', times)

/** Returns the same element if its times do not change. */
function withRange<Element extends ProjectElement>(
  element: Element,
  field: 'clipRange' | 'displayRange',
  { startTime, duration }: Times,
): Element {
  const old = element.base?.[field]
  // With an old range from 2 lasting 4, passing only a duration of 3 gives 2 and 3.
  const times = {
    startTime: startTime ?? old?.startTime ?? 0,
    duration: duration ?? old?.duration ?? 0,
  }
  // Keeping the object matters to code that compares by identity, such as the store of converted
  // clips in `engineClip`. An element without a range never matches, so it gets one even if both
  // times are 0.
  if (old?.startTime === times.startTime && old.duration === times.duration) return element
  return withBase(element, { [field]: changed(old ?? noTime, times) })
}

export function withBase<Element extends ProjectElement>(
  element: Element,
  changes: Partial<Pick<PMVideoAssetModel, 'assetId' | 'path' | 'clipRange' | 'displayRange'>>,
): Element {
  // An element without a base gets a new one that holds just the changes.
  const base = changed(element.base ?? create(PMVideoAssetModelSchema), changes)
  return changed<ProjectElement>(element, { base }) as Element
}
