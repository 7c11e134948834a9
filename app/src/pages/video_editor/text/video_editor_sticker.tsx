import { useEffect, useLayoutEffect, useRef } from 'react'
import type { Guides, StickerEdit } from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import { StickerView } from '#app/pages/video_editor/text/sticker_view.ts'
import { useStickerGestures } from '#app/pages/video_editor/text/use_sticker_gestures.ts'
import styles from '#app/pages/video_editor/text/video_editor_sticker.module.css'
import { img } from '#app/utils/asset_utils.ts'
import { loadedFonts } from '#app/utils/font_res_manager.ts'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import type { Size } from '#proto/size.ts'
import { useGestures } from '#toolkit/gestures.ts'

interface VideoEditorStickerProps {
  readonly sticker: PMVideoSubtitleAssetModel
  /** The size of the video behind the sticker, in pixels of the screen. */
  readonly areaSize: Size
  /** Whether the sticker can be moved and resized. Its text can be edited in any case. */
  readonly isEditable?: boolean
  readonly guides?: Guides
  /** Called at the end of a gesture. The sticker stays in its new place until this has ended. */
  readonly onEdit?: (edit: StickerEdit) => Promise<unknown> | undefined
  readonly onRemove?: () => void
  readonly onTap?: () => void
  /** Called after a double tap, and after a tap on the handle for the text. */
  readonly onEditText: () => void
  readonly hasTextHandle?: boolean
}

const noGuides: Guides = { vertical: [], horizontal: [] }

/** A subtitle or title over a video. Gestures anywhere on the video move and resize it. */
export function VideoEditorSticker({
  sticker,
  areaSize,
  isEditable = true,
  guides = noGuides,
  onEdit = () => undefined,
  onRemove,
  onTap,
  onEditText,
  hasTextHandle = true,
}: VideoEditorStickerProps) {
  const layers = useRef<HTMLDivElement>(null)
  const canvas = useRef<HTMLCanvasElement>(null)
  const view = useRef<StickerView>(null)
  const { width, height } = areaSize
  useLayoutEffect(() => {
    if (!layers.current || !canvas.current) return
    view.current ??= new StickerView(layers.current, canvas.current)
    view.current.show(sticker, { width, height })
  }, [sticker, width, height])
  useEffect(() => loadedFonts.listen(() => view.current?.redraw()), [])

  const { pan, pinch, pullCorner } = useStickerGestures(view, { areaSize, guides, onEdit })
  const touched = useGestures({
    onTap,
    onDoubleTap: onEditText,
    pan: isEditable ? pan : undefined,
    pinch: isEditable ? pinch : undefined,
  })
  const corner = useGestures({ onTap: onEditText, pan: pullCorner })
  return (
    <div className={styles.area} ref={touched}>
      <div className={styles.layers} ref={layers}>
        <div className={styles.video}>
          <div className={styles.verticalGuide} />
          <div className={styles.horizontalGuide} />
          <canvas className={styles.sticker} ref={canvas} />
        </div>
        {isEditable && (
          <div className={styles.sticker}>
            <div className={styles.text} />
            <div className={styles.frame} />
            <button type="button" aria-label="删除文字" onClick={onRemove}>
              <img src={img('video_editor_cover_close_icon')} alt="" />
            </button>
            {hasTextHandle && (
              <button type="button" aria-label="修改文字" onClick={onEditText}>
                <img src={img('video_editor_cover_edit_icon')} alt="" />
              </button>
            )}
            <div className={styles.corner} ref={corner}>
              <img src={img('video_editor_cover_scale_icon')} alt="" />
            </div>
          </div>
        )}
      </div>
    </div>
  )
}
