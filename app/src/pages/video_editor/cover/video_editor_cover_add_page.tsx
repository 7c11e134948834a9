/**
 * The page for the title of a cover: the user chooses one of ten styles, and moves and resizes the
 * title.
 */

import { useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { CoverPreview } from '#app/pages/video_editor/cover/cover_preview.tsx'
import { stickerList } from '#app/pages/video_editor/cover/title_styles.ts'
import styles from '#app/pages/video_editor/cover/video_editor_cover_add_page.module.css'
import {
  menuHeight,
  videoDisplaySize,
} from '#app/pages/video_editor/cover/video_editor_cover_tool.ts'
import { writeTitle } from '#app/pages/video_editor/cover/write_title.ts'
import { videoEditorPageProjectWrapper } from '#app/pages/video_editor/editing/editor_store.ts'
import { createDefaultSubtitleAssetModel } from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import {
  getDisplayText,
  titlePartOf,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { VideoEditorSticker } from '#app/pages/video_editor/text/video_editor_sticker.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import type {
  PMVideoSubtitleAssetModel,
  PMVideoSubtitleItem,
} from '#proto/gen/saved_overlays_pb.js'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface VideoEditorCoverAddPageProps {
  /**
   * Absent when the cover has no title yet.
   */
  readonly title?: PMVideoSubtitleAssetModel
}

/**
 * Kept outside the component so that every render passes the same object.
 */
const guides = { vertical: [0.5], horizontal: [0.5] }

/**
 * Edits a copy of the title in its own state; the caller learns of it only through the result. The
 * button at the top closes with `{ title }` even when the title has been removed, so the caller
 * can tell a removal, a result without a title, from leaving the page without any result.
 */
export default function VideoEditorCoverAddPage({ title: before }: VideoEditorCoverAddPageProps) {
  const { close } = useRoute()
  useDarkTop()
  const screen = useNotifier(phoneScreen)
  const [title, setTitle] = useState(before)
  // The title whose style was switched off by the last tap, kept only until the next tap on a
  // style.
  const [takenOff, setTakenOff] = useState<PMVideoSubtitleAssetModel>()
  // Passed as a function, so the styles are built once, when the page opens. Their text widths
  // belong to the screen size of that moment.
  const [items] = useState(titleStyles)
  const selected = title?.subtitleItem?.stickerName

  // A tap on the selected style takes the title off, and a tap on another one changes the style.
  const select = (item: PMVideoSubtitleItem) => {
    const isSelected = item.stickerName === selected
    Logger.addClickEventLog(LogConstant.kAcitonClickVideoEditCoverTag, {
      tag_id: isSelected ? '' : item.stickerName,
    })
    // The next style restores the text, the position and the size of a removed title.
    setTakenOff(isSelected ? title : undefined)
    // This still reads the value from before the call above, since state changes only with the
    // next render. After style A is switched off, a tap on B finds no title, takes the one from
    // `takenOff`, and clears it for later taps.
    const sourceModel = title ?? takenOff
    setTitle(isSelected ? undefined : createDefaultSubtitleAssetModel({ item, sourceModel }))
  }
  // Applies and logs a new text or a removal. For a removal `next` is undefined, so the logged id
  // is empty and there is no word.
  const change = (next: PMVideoSubtitleAssetModel | undefined) => {
    const part = next && titlePartOf(next)
    Logger.addClickEventLog(LogConstant.kAcitonClickVideoEditCoverWord, {
      tag_id: next?.subtitleItem?.stickerName ?? '',
      ...(part && { word: getDisplayText(part) }),
    })
    setTitle(next)
  }
  // `before` is the title at the time of the tap here, not the one the page was opened with. If
  // the user leaves the text page without saving, there is no edit, and nothing is changed or
  // logged.
  const write = async (before: PMVideoSubtitleAssetModel) => {
    const edit = await writeTitle(before)
    if (edit) change(edit(before))
  }
  return (
    <div className={styles.page}>
      <CoverPreview>
        {(areaSize) =>
          title && (
            <VideoEditorSticker
              sticker={title}
              areaSize={areaSize}
              guides={guides}
              onEdit={(edit) => {
                // Edits made on the preview do not go through `change`, so they are not logged.
                setTitle(edit(title))
                return undefined
              }}
              onRemove={() => change(undefined)}
              onEditText={() => unawaited(write(title), 'writing the title')}
            />
          )
        }
      </CoverPreview>
      <div className={styles.menu} style={{ height: menuHeight(screen) }}>
        <div className={styles.bar}>
          <button type="button" aria-label="完成" onClick={() => close({ title })}>
            <img src={imgNoX('video_editor_cover_sticker_down_icon')} alt="" />
          </button>
        </div>
        <div className={styles.styles}>
          {items.map((item, index) => (
            <button
              type="button"
              key={item.stickerName}
              aria-label={`样式 ${index + 1}`}
              aria-pressed={item.stickerName === selected}
              onClick={() => select(item)}
            >
              <img src={item.iconName} alt="" />
              {item.stickerName === selected && (
                <span>
                  <img src={imgNoX('video_editor_cover_sticker_edit_icon')} alt="" />
                  编辑
                </span>
              )}
            </button>
          ))}
        </div>
      </div>
    </div>
  )
}

/**
 * Builds the styles for the width at which the video is shown. Without a project the size 9 x 16
 * stands in, which counts as upright. A landscape video takes the full width of the screen, while
 * an upright one takes 9 / 16 of the height available.
 */
function titleStyles(): readonly PMVideoSubtitleItem[] {
  const { videoWidth = 9, videoHeight = 16 } = videoEditorPageProjectWrapper() ?? {}
  return stickerList(videoDisplaySize({ width: videoWidth, height: videoHeight }).width)
}
