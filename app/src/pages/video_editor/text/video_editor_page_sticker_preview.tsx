/*
 * Draws the subtitle at the playhead over the video and turns gestures on it into project edits.
 * What it shows is read from the editor's state, and changes go back through the subtitle actions
 * under the id of the asset, so the component holds no copy of the subtitle.
 */
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { toggleElement } from '#app/pages/video_editor/editing/selection.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { frameSizeOnScreen, shapeOf } from '#app/pages/video_editor/project/edits/change_shape.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { hasWords } from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { currentSubTitle } from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import {
  editSubtitle,
  removeSubtitle,
  writeSubtitle,
} from '#app/pages/video_editor/text/subtitle_actions.ts'
import { VideoEditorSticker } from '#app/pages/video_editor/text/video_editor_sticker.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen, upright } from '#toolkit/screen.ts'

/**
 * Fractions of the frame: half of its width, and two thirds of its height. Being outside of the
 * component, the object stays the same from render to render.
 */
const guides = { vertical: [0.5], horizontal: [2 / 3] }

/**
 * The subtitle under the playhead, drawn over the video. It can be moved, resized and edited there.
 */
export function VideoEditorPageStickerPreview() {
  const { width } = upright(useNotifier(phoneScreen))
  const { subtitle, shape, selectedKey, isWritten, isPlaying } = useEditorView(
    'VideoEditorPageStickerPreview',
    ({ videoState: { projectWrapper: project }, videoPageState }) => ({
      subtitle: currentSubTitle(project, videoPageState.currentTime),
      shape: project && shapeOf(project),
      selectedKey: videoPageState.selectedKey,
      isWritten: videoPageState.showEditorText,
      isPlaying: videoPageState.isPlaying,
    }),
  )
  if (!subtitle || shape === undefined) return null
  // During playback no placeholder is shown, since the film has none.
  if (isPlaying && !hasWords(subtitle)) return null
  const id = assetIdOf(subtitle)
  // One key names both the timeline selection and the React element, so another subtitle gets a
  // fresh sticker and inherits no state from the last one.
  const key = keyByType(VideoEditorTrackType.SubTitle, id)
  const isSelected = selectedKey === key
  // While the text panel is open, only the selected subtitle can be moved. Otherwise the one at
  // the playhead can, selected or not, as long as the video stands still.
  return (
    <VideoEditorSticker
      key={key}
      sticker={subtitle}
      areaSize={frameSizeOnScreen(shape, width)}
      guides={guides}
      isEditable={!isPlaying && (isSelected || !isWritten)}
      hasTextHandle={isSelected && !isWritten}
      onEdit={(edit) => editSubtitle(id, edit)}
      onRemove={() => removeSubtitle(id)}
      onTap={() => toggleElement(key)}
      onEditText={() => {
        Logger.addClickEventLog(LogConstant.kActionClickVideoEditWordAdd, { lastfrom: 'text' })
        writeSubtitle(id)
      }}
    />
  )
}
