/**
 * The project of a video made from a template: its slots, its texts, and its copy in the engine.
 */

import { mvPreviewChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { editableTextsOf } from '#app/pages/template/template_video/models/editable_texts.ts'
import {
  loadTextInfos,
  type MvEditorTextInfo,
} from '#app/pages/template/template_video/models/mv_editor_text_config.ts'
import {
  getSettingFromRes,
  type MvSetting,
} from '#app/pages/template/template_video/models/mv_setting.ts'
import {
  drawTextPicture,
  hasFontOf,
  loadFontOf,
} from '#app/pages/template/template_video/util/editor_text_tool.ts'
import { newTemplateProject } from '#app/pages/template/template_video/util/template_video_project.ts'
import { withEngineProject } from '#app/pages/video_editor/project/engine_project.ts'
import { openAllAssets } from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import * as QLog from '#app/utils/q_log.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import type { MvAssetModel } from '#proto/gen/template_pb.js'
import { Notifier } from '#toolkit/notifier.ts'

export class ProjectBloc {
  readonly model: Notifier<MvAssetModel>
  /** The content and the style of the texts that the user may edit. */
  textInfos: readonly MvEditorTextInfo[] = []
  private setting: MvSetting | undefined
  private sent: { readonly model: MvAssetModel; readonly project: VideoProjectWrapper } | undefined
  private readonly updates = new SerialQueue()
  /** Texts that are shown in another font until their own has come, by their ids. */
  private readonly inOtherFont = new Map<string, MvEditorTextInfo>()

  constructor(model: MvAssetModel) {
    this.model = new Notifier(model)
  }

  /** Changes the model at once. The engine gets the change with the next update. */
  change(changes: Parameters<typeof changed<MvAssetModel>>[1]): void {
    this.model.value = changed(this.model.value, changes)
  }

  /**
   * Sends all changes to the engine, and resolves with the updated project. A new preview needs
   * everything, including what was sent before.
   */
  update({ isNewPreview = false } = {}): Promise<VideoProjectWrapper> {
    return this.updates.run(() => {
      if (isNewPreview) this.sent = undefined
      return this.send()
    })
  }

  /** Encoded pictures of the video at the given times, in milliseconds. */
  async stills(timestamps: readonly number[]): Promise<readonly Uint8Array[]> {
    await this.update()
    const { width, height } = this.model.value
    const request = { width, height, timestamps: [...timestamps] }
    QLog.d(`Template_VideoThumbnailListRequest ${timestamps.join(', ')}`)
    const { image } = await mvPreviewChannelApi.getVideoThumbnailList(request)
    if (image.length < timestamps.length) throw new Error('the engine has not drawn all pictures')
    return image
  }

  /** Changes the text in all places where it is visible. */
  async changeText(info: MvEditorTextInfo): Promise<void> {
    await loadFontOf(info)
    await this.updates.run(() => this.drawText(info))
  }

  /** Resolves with whether all texts have their fonts, which it waits for. */
  async bringFonts(): Promise<boolean> {
    await Promise.all([...this.inOtherFont.values()].map(loadFontOf))
    await this.update()
    return this.inOtherFont.size === 0
  }

  private async drawText(info: MvEditorTextInfo): Promise<void> {
    if (hasFontOf(info)) this.inOtherFont.delete(info.id)
    else this.inOtherFont.set(info.id, info)
    const imagePath = await drawTextPicture(info)
    this.textInfos = this.textInfos.map((before) => (before.id === info.id ? info : before))
    const { editableTexts } = this.model.value
    this.change({
      editableTexts: editableTexts.map((text) =>
        text.editTextId === info.id ? changed(text, { editText: info.content, imagePath }) : text,
      ),
    })
  }

  private async send(): Promise<VideoProjectWrapper> {
    const setting = this.setting ?? (await this.readTemplate())
    for (const info of this.inOtherFont.values()) if (hasFontOf(info)) await this.drawText(info)
    const model = this.model.value
    if (this.sent?.model === model) return this.sent.project
    const project = withEngineProject(
      await openAllAssets(await newTemplateProject(model, setting)),
      undefined,
    )
    await mvPreviewChannelApi.updateVideoProject(project)
    this.sent = { model, project }
    return project
  }

  private async readTemplate(): Promise<MvSetting> {
    const { resDir, editableTexts, unReplaceableFaceAssets } = this.model.value
    const setting = await getSettingFromRes(resDir)
    this.textInfos = await loadTextInfos(resDir)
    if (editableTexts.length === 0) {
      this.change({
        editableTexts: editableTextsOf(setting, unReplaceableFaceAssets, this.textInfos),
      })
    }
    this.setting = setting
    return setting
  }
}
