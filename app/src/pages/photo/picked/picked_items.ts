/**
 * The picks of a picker. Each change shows at once, and is final 300 ms later, so that views can
 * animate items that come and go.
 */

import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import type { MediaFile } from '#app/pages/media/media_file.ts'
import type { Media } from '#proto/gen/media_pb.js'
import { Notifier } from '#toolkit/notifier.ts'

/** In milliseconds. */
export const kSettleTime = 300

export interface PickedFile extends MediaFile {
  /** The crop that the user has chosen for the slot. */
  readonly cropInfo?: CropInfo | undefined
}

/** Replaced by a new object with each change; the `id` stays. */
export interface PhotoItem extends PickedFile {
  readonly id: number
  readonly state: 'adding' | 'normal' | 'removing'
  /** The place on the screen where it was tapped, if that was in the album's grid. */
  readonly from?: DOMRect | undefined
  /** Ends the wait for its file when the user takes it back. */
  readonly waiting?: AbortController | undefined
}

export type Places = readonly (PhotoItem | undefined)[]

let itemsMade = 0

/** With slots, an item keeps its place, and places may be empty; without, the others move up. */
export class PickedItems {
  readonly places: Notifier<Places>
  private readonly hasSlots: boolean
  private readonly timers = new Set<ReturnType<typeof setTimeout>>()

  constructor(slotCount?: number) {
    this.hasSlots = slotCount !== undefined
    this.places = new Notifier<Places>(Array(slotCount ?? 0).fill(undefined))
  }

  /** The items that are not being removed, in their order. */
  get kept(): readonly PhotoItem[] {
    return this.places.value.filter(isKept)
  }

  /** The total size in bytes. */
  get size(): number {
    return this.kept.reduce((sum, { size }) => sum + size, 0)
  }

  /** The index for the next item; -1 if all slots are filled. */
  get nextPlace(): number {
    const { value } = this.places
    return this.hasSlots ? value.findIndex((item) => !isKept(item)) : value.length
  }

  /** The pick with this id of the album; of several, the first. */
  find(albumId: string): PhotoItem | undefined {
    return this.places.value.find((item) => item?.media.id === albumId)
  }

  /** Whether it was picked just now, and a second tap is one too many. */
  isNew(albumId: string): boolean {
    return this.places.value.some((item) => item?.state === 'adding' && item.media.id === albumId)
  }

  /** Shows a pick before the phone has provided its file. Returns its id for `update` or `remove`. */
  show(media: Media, from?: DOMRect, waiting?: AbortController): number {
    const id = ++itemsMade
    const item: PhotoItem = { id, media, from, waiting, state: 'adding', size: 0, modifiedAt: 0 }
    const place = this.nextPlace
    if (place >= 0) this.places.value = this.places.value.toSpliced(place, 1, item)
    this.later(() => this.update(id, { state: 'normal' }, 'adding'))
    return id
  }

  add(file: PickedFile): void {
    this.update(this.show(file.media), file)
  }

  remove(id: number): void {
    this.places.value.find((item) => item?.id === id)?.waiting?.abort()
    this.update(id, { state: 'removing' })
    this.later(() => {
      const { value } = this.places
      const place = value.findIndex((item) => item?.id === id)
      if (place < 0) return
      const behind = this.hasSlots ? [undefined] : []
      this.places.value = value.toSpliced(place, 1, ...behind)
    })
  }

  /** Changes the pick, if it is still there, and in the expected state. */
  update(id: number, changes: Partial<PhotoItem>, expected?: PhotoItem['state']): void {
    const { value } = this.places
    const place = value.findIndex((item) => item?.id === id)
    const item = value[place]
    if (!item || (expected && item.state !== expected)) return
    this.places.value = value.with(place, { ...item, ...changes })
  }

  dispose(): void {
    for (const timer of this.timers) clearTimeout(timer)
  }

  private later(change: () => void): void {
    const timer = setTimeout(() => {
      this.timers.delete(timer)
      change()
    }, kSettleTime)
    this.timers.add(timer)
  }
}

export const isKept = (item: PhotoItem | undefined): item is PhotoItem =>
  item !== undefined && item.state !== 'removing'
