/** The store of one open picker. The page that makes it disposes it. */

import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import { buildCropInfo } from '#app/pages/media/crop/photopick_utils.ts'
import { PhotoPickMode, PhotoPickType } from '#app/pages/media/photo_pick_options.ts'
import { isFaceReplace, isPhotoMovie, type PickModel } from '#app/pages/media/pick_model.ts'
import { AlbumMedia } from '#app/pages/photo/album/album_media.ts'
import {
  type PhotoItem,
  type PickedFile,
  PickedItems,
} from '#app/pages/photo/picked/picked_items.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import type { MvReplaceableAsset } from '#proto/gen/template_pb.js'
import { Notifier } from '#toolkit/notifier.ts'

/** The largest total size for a template or a one-click film, in bytes. */
export const kMaxTotalSize = 1024 ** 3
export const kTooLargeText = '用户选择素材不超过1G'

export interface PickerSettings {
  readonly pickModel?: PickModel | undefined
  readonly pickMode?: PhotoPickMode | undefined
  /** Undefined if the picker replaces what is in one slot or in all of them. */
  readonly pickType?: PhotoPickType | undefined
  /** The slot to fill again. */
  readonly replaceableAsset?: MvReplaceableAsset | undefined
}

export class PhotoPickBloc {
  readonly album: AlbumMedia
  readonly picked: PickedItems
  /** Whether each item belongs to a slot; slots may then stay empty. */
  readonly hasFixedPlaces: boolean
  /** Whether the picks are for a template. */
  readonly isForTemplate: boolean
  /** Whether the picker closes with the first pick. */
  readonly isSingle: boolean
  readonly maxCount: number
  /** Whether the phone is taking long to provide a photo or clip. */
  readonly isWaiting = new Notifier(false)
  /** The reasons why no files could be made of items, by the ids of the items. */
  readonly failures = new Notifier<ReadonlyMap<number, MediaFailure>>(new Map())
  /** The tab of the album that the user is on, for the statistics. */
  tabName = ''
  private readonly slots: readonly MvReplaceableAsset[]
  private readonly picks = new SerialQueue()
  private waiting = new AbortController()
  private isDisposed = false

  constructor(
    readonly settings: PickerSettings,
    /** Whether the user is on the picker's page. Nothing may open once they have left. */
    readonly isInFront: () => boolean,
  ) {
    this.album = new AlbumMedia(isInFront)
    const { pickModel, pickMode, pickType } = settings
    this.slots = pickModel?.parseMvDataResult?.replaceableAssets ?? []
    this.hasFixedPlaces = pickType === PhotoPickType.TEMPLATE_VIDEO
    this.isForTemplate = this.hasFixedPlaces || pickMode === PhotoPickMode.ULTRA_REPLACE_MODE
    this.isSingle = pickMode === PhotoPickMode.SINGLE_MODE
    this.maxCount = maxCountOf(settings, this.slots.length)
    this.picked = new PickedItems(this.hasFixedPlaces ? this.maxCount : undefined)
    this.showEarlierPicks(pickModel)
  }

  /** Their files are read when the page looks for edited ones. */
  private showEarlierPicks({ pickedResult = [], cropInfoDataList = [] }: Partial<PickModel> = {}) {
    if (pickedResult.length !== cropInfoDataList.length) return
    for (const [index, media] of pickedResult.entries()) {
      const cropInfo = cropInfoDataList[index]?.cropInfoOrigin
      this.picked.add({ media, size: 0, modifiedAt: 0, cropInfo })
    }
  }

  get isSelectDone(): boolean {
    return this.picked.kept.length >= this.maxCount
  }

  /** The number of bytes above the limit for a one-click film. */
  get excess(): number {
    if (this.settings.pickType !== PhotoPickType.MICRO_MOVIE) return 0
    return Math.max(0, this.picked.size - kMaxTotalSize)
  }

  /** Whether the present picks can be confirmed. */
  get canImport(): boolean {
    const { pickModel, pickType } = this.settings
    if (pickType === PhotoPickType.MICRO_MOVIE) return this.excess === 0
    if (!this.isForTemplate) return true
    return isPhotoMovie(pickModel?.photoMv) ? this.picked.kept.length > 0 : this.isSelectDone
  }

  /** How the pick fills the slot at this place. */
  cropFor({ media, cropInfo }: PickedFile, place: number): CropInfo {
    const slot = this.slots[place]
    if (!slot) throw new Error('there are more picks than slots')
    return buildCropInfo(slot, media, cropInfo)
  }

  add(file: PickedFile): void {
    if (this.isDisposed || this.isSelectDone) return
    this.picked.add(file)
  }

  /** Marks items by their indices in `failures`. A full phone is no fault of an item. */
  markFailures(items: readonly PhotoItem[], failures: ReadonlyMap<number, MediaFailure>): void {
    const marked = items.flatMap(({ id }, place) => {
      const failure = failures.get(place)
      return failure === undefined || failure === MediaFailure.NO_ROOM
        ? []
        : [[id, failure] as const]
    })
    this.failures.value = new Map(marked)
  }

  /** Aborts when the user no longer waits for what has been asked for until now. */
  get patience(): AbortSignal {
    return this.waiting.signal
  }

  /** Gives up the item that the phone is to provide, and all that was to follow it. */
  readonly stopWaiting = (): void => {
    this.waiting.abort()
    this.waiting = new AbortController()
  }

  /** Runs picks one after the other, so that each sees the result of those before it. */
  inTurn(pick: () => Promise<void>, patience = this.patience): Promise<void> {
    return this.picks.run(async () => {
      if (!this.isDisposed && !patience.aborted) await pick()
    })
  }

  /** Runs it when all picks have ended, also those that are tapped while it waits. */
  async afterPicks(work: () => Promise<void>): Promise<void> {
    const { patience } = this
    await this.picks.idle()
    if (!patience.aborted) await this.inTurn(work)
  }

  dispose(): void {
    this.isDisposed = true
    this.album.dispose()
    this.picked.dispose()
  }
}

function maxCountOf({ pickModel, pickType }: PickerSettings, slotCount: number): number {
  if (isFaceReplace(pickModel?.photoMv)) return 1
  const isFree = pickType === PhotoPickType.MICRO_MOVIE || pickType === PhotoPickType.EDIT_VIDEO
  return (isFree ? pickModel?.microPickedNum : slotCount) || 1
}
