/** Handles the user's taps on photos and clips in a picker. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as ReportMvEdit from '#app/logger/produce_report/report_mv_edit.ts'
import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import { buildCropInfo } from '#app/pages/media/crop/photopick_utils.ts'
import type { MediaFile } from '#app/pages/media/media_file.ts'
import { isFaceReplace } from '#app/pages/media/pick_model.ts'
import { isMediaSupport, localFile, mediaOf } from '#app/pages/photo/local_file.ts'
import {
  kMaxTotalSize,
  kTooLargeText,
  type PhotoPickBloc,
} from '#app/pages/photo/photo_pick_bloc.ts'
import { isKept, type PhotoItem } from '#app/pages/photo/picked/picked_items.ts'
import { openCropForPick, openPhotoPreview } from '#app/routers/photo_pick_pages.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { type AlbumItem, filmType } from '#packages/plumo_album/index.ts'
import { SingleRun } from '#toolkit/single_run.ts'

/** The largest size of a clip in a template, in bytes. */
const kMaxClipSize = 200 * 1024 ** 2
/** The delay before a loading dialog appears, in milliseconds. */
const kLoadingDelay = 200

export class PickActions {
  private readonly openings = new SingleRun()
  /** The number of taps whose items are still to come, or shown on a page. */
  private openTaps = 0

  constructor(
    private readonly bloc: PhotoPickBloc,
    /** Closes the picker. */
    private readonly close: (result?: CropInfo) => void,
  ) {}

  /** Picks the item. A picked item is removed instead, except in pickers for templates. */
  readonly pick = (item: AlbumItem, from: DOMRect): void => {
    const { isSingle, isForTemplate, settings } = this.bloc
    if (!this.isSupported(item)) return
    if (isSingle) void this.run(() => this.replace(item.type, this.fetch(item)))
    else if (!this.mayPick(item)) return
    else if (isForTemplate && isFaceReplace(settings.pickModel?.photoMv)) {
      this.openPage(async () => this.cropNew(await this.fetch(item)))
    } else void this.take(item, from)
  }

  readonly preview = (item: AlbumItem): void => {
    if (this.bloc.isSelectDone || !this.isSupported(item)) return
    this.openPage(async () => {
      const file = await this.fetch(item)
      const { isForTemplate, settings } = this.bloc
      const needsCrop = item.type === filmType || isFaceReplace(settings.pickModel?.photoMv)
      await (isForTemplate && needsCrop ? this.cropNew(file) : this.show(file))
    })
  }

  /** Opens a pick: the crop page for a clip in a template, else the preview. */
  readonly open = ({ id }: PhotoItem): void =>
    this.openPage(async () => {
      const { picked, isForTemplate } = this.bloc
      const place = picked.places.value.findIndex((item) => item?.id === id)
      const item = picked.places.value[place]
      // It may have been taken back while the phone provided its file.
      if (!isKept(item)) return
      const isClip = isForTemplate && item.media.type === filmType
      await (isClip ? this.cropAgain(item, place) : this.show(item))
    })

  private isSupported(item: AlbumItem): boolean {
    const isSupported = isMediaSupport(item)
    if (!isSupported) this.tell('文件格式不支持')
    return isSupported
  }

  /** Ignores a second tap before the page has opened, which would open the page twice. */
  private openPage(action: () => Promise<void>): void {
    void this.openings.run(() => this.run(action))
  }

  private async run(action: () => Promise<void>, patience = this.bloc.patience): Promise<void> {
    const { isWaiting } = this.bloc
    this.openTaps += 1
    try {
      await this.bloc.inTurn(action, patience)
    } catch (error) {
      if (patience.aborted) return
      QLog.e(`photoPicked ${error}`, 'PhotoPick')
      this.tell(failureText(error, '素材读取失败，请重试'))
    } finally {
      this.openTaps -= 1
      // One wait for all: between two picks, the back key would close the picker.
      if (this.openTaps === 0) isWaiting.value = false
    }
  }

  /** Shows the item at once, and then asks the phone for its file. */
  private async take(item: AlbumItem, from: DOMRect): Promise<void> {
    const { picked } = this.bloc
    const waiting = new AbortController()
    const patience = AbortSignal.any([this.bloc.patience, waiting.signal])
    const id = picked.show(mediaOf(item), from, waiting)
    let isTaken = false
    await this.run(async () => {
      const file = await this.fetch(item, patience)
      isTaken = this.isSmallEnough(file)
      if (isTaken) picked.update(id, file)
      this.tellExcess()
    }, patience)
    if (!isTaken) picked.remove(id)
  }

  private async fetch(item: AlbumItem, patience = this.bloc.patience): Promise<MediaFile> {
    const { isWaiting } = this.bloc
    const timer = setTimeout(() => {
      isWaiting.value = true
    }, kLoadingDelay)
    try {
      return await new Promise((resolve, reject) => {
        patience.addEventListener('abort', () => reject(patience.reason), { once: true })
        localFile(item).then(resolve, reject)
      })
    } finally {
      clearTimeout(timer)
    }
  }

  private mayPick(item: AlbumItem): boolean {
    const { picked, isForTemplate, isSelectDone, maxCount } = this.bloc
    if (isForTemplate) return !isSelectDone && !picked.isNew(item.id)
    const known = picked.find(item.id)
    // A pick that is still new ignores the tap.
    if (known?.state === 'normal') picked.remove(known.id)
    else if (!known && isSelectDone) this.tell(`已选素材数量不超过${maxCount}个`)
    return !known && !isSelectDone
  }

  private add(file: MediaFile): void {
    if (!this.isSmallEnough(file)) return
    this.bloc.add(file)
    this.tellExcess()
  }

  /** Lets the user crop a photo or clip for the next slot before it is picked. */
  private async cropNew(file: MediaFile): Promise<void> {
    const { bloc } = this
    ReportMvEdit.reportVideoCrop(file.media.type)
    if (bloc.isSelectDone || !this.isSmallEnough(file)) return
    const usual = bloc.cropFor(file, bloc.picked.nextPlace)
    const cropInfo = await this.visit(() => openCropForPick(usual))
    if (cropInfo) bloc.add({ ...file, cropInfo })
  }

  private tellExcess(): void {
    if (this.bloc.excess > 0) this.tell('已选素材总大小不超过1G')
  }

  /** Only templates limit the size of a clip. */
  private isSmallEnough({ media, size }: MediaFile): boolean {
    if (!this.bloc.isForTemplate || media.type !== filmType) return true
    const isLarge = size > kMaxClipSize
    const isTooMuch = size + this.bloc.picked.size > kMaxTotalSize
    if (isLarge) this.tell('素材大小不超过200MB')
    else if (isTooMuch) this.tell(kTooLargeText)
    return !isLarge && !isTooMuch
  }

  private async show(file: MediaFile): Promise<void> {
    const { bloc } = this
    const { media, size, modifiedAt } = file
    const known = bloc.picked.find(media.id)
    const { pickType } = bloc.settings
    const preview = { media, needShowAdd: !known, pickType }
    const chosen = await this.visit(() => openPhotoPreview(preview))
    if (!chosen) return
    if (bloc.isSingle) await this.replace(media.type, file)
    else if (known && !bloc.isForTemplate) bloc.picked.remove(known.id)
    else this.add({ media, size, modifiedAt })
  }

  private async cropAgain(item: PhotoItem, place: number): Promise<void> {
    const { id, media } = item
    ReportMvEdit.reportUpdateCropInfo('start', media.type)
    const cropInfo = await this.visit(() => openCropForPick(this.bloc.cropFor(item, place)))
    if (cropInfo) this.bloc.picked.update(id, { cropInfo })
    else ReportMvEdit.reportUpdateCropInfo('failed', media.type)
  }

  /**
   * Opens a page. If the user has left the picker while the phone was at work, this counts as
   * cancelling there.
   */
  private async visit<Result>(
    open: () => Promise<Result | undefined>,
  ): Promise<Result | undefined> {
    this.bloc.isWaiting.value = false
    return this.bloc.isInFront() ? open() : undefined
  }

  private tell(text: string): void {
    if (this.bloc.isInFront()) showQToast(text)
  }

  private async replace(type: number, file: MediaFile | Promise<MediaFile>): Promise<void> {
    const { replaceableAsset } = this.bloc.settings
    if (!replaceableAsset) throw new Error('there is no slot to fill')
    try {
      this.close(buildCropInfo(replaceableAsset, (await file).media))
    } catch (error) {
      ReportMvEdit.reportReplace(type)
      throw error
    }
  }
}
