/** Handles the user's taps on photos and clips in a picker. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as ReportMvEdit from '#app/logger/produce_report/report_mv_edit.ts'
import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import { buildCropInfo } from '#app/pages/media/crop/photopick_utils.ts'
import { isFaceReplace } from '#app/pages/media/pick_model.ts'
import { isMediaSupport, localFile } from '#app/pages/photo/local_file.ts'
import {
  kMaxTotalSize,
  kTooLargeText,
  type PhotoPickBloc,
} from '#app/pages/photo/photo_pick_bloc.ts'
import type { PhotoItem, PickedFile } from '#app/pages/photo/picked/picked_items.ts'
import { openCropForPick, openPhotoPreview } from '#app/routers/photo_pick_pages.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { type AlbumItem, filmType } from '#packages/plumo_album/index.ts'
import { SingleRun } from '#toolkit/single_run.ts'

/** The largest size of a clip in a template, in bytes. */
const kMaxClipSize = 200 * 1024 ** 2
/** The delay before a loading dialog appears, in milliseconds. */
const kPatience = 200

export class PickActions {
  private readonly visits = new SingleRun()

  constructor(
    private readonly bloc: PhotoPickBloc,
    /** Closes the picker. */
    private readonly close: (result?: CropInfo) => void,
  ) {}

  /** Picks the item. A picked item is removed instead, except in pickers for templates. */
  readonly pick = (item: AlbumItem, from: DOMRect): void => {
    const { bloc } = this
    const letsUserCrop = bloc.isForTemplate && isFaceReplace(bloc.settings.pickModel?.photoMv)
    const pick = async () => {
      if (bloc.isSingle) return this.replace(await this.fetch(item))
      if (!this.mayPick(item)) return
      const file = { ...(await this.fetch(item)), from }
      if (bloc.isForTemplate) await this.addToTemplate(file, letsUserCrop)
      else this.add(file)
    }
    if (!this.isSupported(item)) return
    if (letsUserCrop) this.openPage(pick)
    else void this.run(pick)
  }

  readonly preview = (item: AlbumItem): void => {
    if (this.bloc.isSelectDone || !this.isSupported(item)) return
    this.openPage(async () => {
      const file = await this.fetch(item)
      const { isForTemplate, settings } = this.bloc
      const needsCrop = item.type === filmType || isFaceReplace(settings.pickModel?.photoMv)
      if (!isForTemplate || !needsCrop) return this.show(file)
      await this.addToTemplate(file, true)
    })
  }

  /** Opens a pick: the crop page for a clip in a template, else the preview. */
  readonly open = (item: PhotoItem): void => {
    const { cropInfo, media } = item
    if (cropInfo && media.type === filmType) this.openPage(() => this.cropAgain(item, cropInfo))
    else this.openPage(() => this.show(item))
  }

  private isSupported(item: AlbumItem): boolean {
    const isSupported = isMediaSupport(item)
    if (!isSupported) this.tell('文件格式不支持')
    return isSupported
  }

  /** Ignores a second tap before the page has opened, which would open the page twice. */
  private openPage(action: () => Promise<void>): void {
    void this.visits.run(() => this.run(action))
  }

  private async run(action: () => Promise<void>): Promise<void> {
    const { patience } = this.bloc
    try {
      await this.bloc.inTurn(action)
    } catch (error) {
      if (patience.aborted) return
      QLog.e(`photoPicked ${error}`, 'PhotoPick')
      this.tell(failureText(error, '素材读取失败，请重试'))
    }
  }

  private async fetch(item: AlbumItem): Promise<PickedFile> {
    const { isWaiting, patience } = this.bloc
    const timer = setTimeout(() => {
      isWaiting.value = true
    }, kPatience)
    try {
      return await new Promise((resolve, reject) => {
        patience.addEventListener('abort', () => reject(patience.reason), { once: true })
        localFile(item).then(resolve, reject)
      })
    } finally {
      clearTimeout(timer)
      isWaiting.value = false
    }
  }

  private mayPick(item: AlbumItem): boolean {
    const { picked, isForTemplate, isSelectDone, maxCount } = this.bloc
    if (isForTemplate) return !isSelectDone
    const known = picked.find(item)
    // An item whose animation is still running ignores the tap.
    if (known?.state === 'normal') picked.remove(known.id)
    else if (!known && isSelectDone) this.tell(`已选素材数量不超过${maxCount}个`)
    return !known && !isSelectDone
  }

  private add(file: PickedFile): void {
    this.bloc.add(file)
    if (this.bloc.excess > 0) this.tell('已选素材总大小不超过1G')
  }

  private async addToTemplate(file: PickedFile, letsUserCrop: boolean): Promise<void> {
    const { bloc } = this
    if (letsUserCrop) ReportMvEdit.reportVideoCrop(file.media.type)
    const slot = bloc.nextSlot
    if (!slot || !this.isSmallEnough(file)) return
    const cropInfo = await buildCropInfo(slot, file.media)
    const chosen = letsUserCrop ? await this.visit(() => openCropForPick(cropInfo)) : cropInfo
    if (chosen) bloc.add({ ...file, cropInfo: chosen })
  }

  private isSmallEnough({ media, size }: PickedFile): boolean {
    if (media.type !== filmType) return true
    const isLarge = size > kMaxClipSize
    const isTooMuch = size + this.bloc.picked.size > kMaxTotalSize
    if (isLarge) this.tell('素材大小不超过200MB')
    else if (isTooMuch) this.tell(kTooLargeText)
    return !isLarge && !isTooMuch
  }

  private async show(file: PickedFile): Promise<void> {
    const { bloc } = this
    const known = bloc.picked.find(file.media)
    const { pickType } = bloc.settings
    const preview = { media: file.media, needShowAdd: !known, pickType }
    const chosen = await this.visit(() => openPhotoPreview(preview))
    if (!chosen) return
    if (bloc.isSingle) await this.replace(file)
    else if (bloc.isForTemplate) await this.addToTemplate({ ...file, from: undefined }, false)
    else if (known) bloc.picked.remove(known.id)
    else this.add(file)
  }

  private async cropAgain({ id, media }: PhotoItem, cropInfo: CropInfo): Promise<void> {
    ReportMvEdit.reportUpdateCropInfo('start', media.type)
    const cropped = await this.visit(() => openCropForPick(cropInfo))
    if (cropped) this.bloc.picked.crop(id, cropped)
    else ReportMvEdit.reportUpdateCropInfo('failed', media.type)
  }

  /**
   * Opens a page. If the user has left the picker while the phone was at work, this counts as
   * cancelling there.
   */
  private async visit<Result>(
    open: () => Promise<Result | undefined>,
  ): Promise<Result | undefined> {
    return this.bloc.isInFront() ? open() : undefined
  }

  private tell(text: string): void {
    if (this.bloc.isInFront()) showQToast(text)
  }

  private async replace({ media }: PickedFile): Promise<void> {
    const { replaceableAsset } = this.bloc.settings
    if (!replaceableAsset) throw new Error('there is no slot to fill')
    try {
      this.close(await buildCropInfo(replaceableAsset, media))
    } catch (error) {
      ReportMvEdit.reportReplace(media.type)
      throw error
    }
  }
}
