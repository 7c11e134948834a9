/** Shows a subtitle or title, and transforms it with the fingers without rendering. */

import { create } from '@bufbuild/protobuf'
import type { StickerEdit } from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import { updateDisplaySize } from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import {
  drawModelInBox,
  hasAllImages,
  loadImagesInModel,
} from '#app/pages/video_editor/text/plumo_text_draw_tool.ts'
import {
  type PMVideoSubtitleAssetModel,
  PMVideoSubtitleAssetModelSchema,
} from '#proto/gen/saved_overlays_pb.js'
import type { Size } from '#proto/size.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Pixels; browsers refuse larger canvases. Only a very large text is drawn at a lower resolution.
 */
const kLongestCanvas = 8192

export class StickerView {
  private sticker = create(PMVideoSubtitleAssetModelSchema)
  private size: Size = { width: 0, height: 0 }
  /** The edit of the running gesture. */
  private edit: StickerEdit | undefined
  /** Optimistic updates: the edits of finished gestures until `sticker` has them. */
  private readonly kept = new Set<StickerEdit>()
  private drawn: PMVideoSubtitleAssetModel | undefined

  /** The style sheet places everything in `area` with the custom properties that are set here. */
  constructor(
    private readonly area: HTMLElement,
    private readonly canvas: HTMLCanvasElement,
  ) {}

  /** The sticker with all edits that are not stored yet. */
  get seen(): PMVideoSubtitleAssetModel {
    const edits = this.edit ? [...this.kept, this.edit] : [...this.kept]
    return edits.reduce((sticker, edit) => edit(sticker), this.sticker)
  }

  show(sticker: PMVideoSubtitleAssetModel, size: Size): void {
    this.sticker = sticker
    this.size = size
    this.update()
  }

  /** Shows an edit. Called with every move of a gesture. */
  try(edit: StickerEdit): void {
    this.edit = edit
    this.update()
  }

  /**
   * Stores the last edit. Called at the end of a gesture; the edit stays visible until `store` has
   * ended.
   */
  async keep(store: (edit: StickerEdit) => Promise<unknown> | undefined): Promise<void> {
    const { edit } = this
    this.edit = undefined
    if (!edit) return
    this.kept.add(edit)
    try {
      await store(edit)
    } finally {
      this.kept.delete(edit)
      this.update()
    }
  }

  /** In fractions of the area; undefined hides a guide. */
  showGuides({ x, y }: { readonly x?: number | undefined; readonly y?: number | undefined }): void {
    this.area.style.setProperty('--guide-x', x === undefined ? null : `${100 * x}%`)
    this.area.style.setProperty('--guide-y', y === undefined ? null : `${100 * y}%`)
  }

  /** Must be called when fonts or pictures have loaded. */
  redraw(): void {
    this.drawn = undefined
    this.update()
  }

  private update(): void {
    const { seen, size, area } = this
    const { dx, dy } = seen.offset ?? { dx: 0.5, dy: 0.5 }
    area.style.setProperty('--x', `${dx * size.width}px`)
    area.style.setProperty('--y', `${dy * size.height}px`)
    area.style.setProperty('--scale', `${seen.scale}`)
    // During a pinch the bitmap is only scaled by CSS. Afterwards it is drawn at the resolution at
    // which it is shown.
    const hasSameParts = seen.subtitleItem === this.drawn?.subtitleItem
    if (!hasSameParts || (!this.edit && seen.scale !== this.drawn?.scale)) this.draw(seen)
  }

  private draw(sticker: PMVideoSubtitleAssetModel): void {
    this.drawn = sticker
    const model = updateDisplaySize(sticker)
    const { width, height } = model.displaySize ?? { width: 0, height: 0 }
    this.area.style.setProperty('--width', `${width}px`)
    this.area.style.setProperty('--height', `${height}px`)
    const finest = kLongestCanvas / Math.max(width, height)
    const density = Math.min(window.devicePixelRatio * model.scale, finest)
    this.canvas.width = Math.ceil(width * density)
    this.canvas.height = Math.ceil(height * density)
    const context = this.canvas.getContext('2d')
    if (!context) return
    context.scale(density, density)
    drawModelInBox(context, model)
    if (hasAllImages(model)) return
    const loading = loadImagesInModel(model).then(() => this.redraw())
    unawaited(loading, 'loading the pictures of a title')
  }
}
