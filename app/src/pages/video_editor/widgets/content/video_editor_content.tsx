/*
 * Puts the editor together from the video, the action row, the track area, the navigation, the
 * tools and the panels, once a project is open. The parts get no project through props; the sole
 * condition checked here is whether the state holds one.
 */
import { VideoEditorVideoView } from '#app/pages/video_editor/video/video_editor_video_view.tsx'
import styles from '#app/pages/video_editor/widgets/content/video_editor_content.module.css'
import { VideoEditorPageActionRow } from '#app/pages/video_editor/widgets/content/video_editor_page_action_row.tsx'
import { VideoEditorPageBottomActions } from '#app/pages/video_editor/widgets/content/video_editor_page_bottom_actions.tsx'
import { VideoEditorPageNavigation } from '#app/pages/video_editor/widgets/content/video_editor_page_navigation.tsx'
import { VideoEditorPageStickerPreview } from '#app/pages/video_editor/widgets/content/video_editor_page_sticker_preview.tsx'
import { VideoEditorPageTrackArea } from '#app/pages/video_editor/widgets/content/video_editor_page_track_area.tsx'
import { VideoEditorPageTrackIndicatorLine } from '#app/pages/video_editor/widgets/content/video_editor_page_track_indicator_line.tsx'
import { VideoEditorPanelHost } from '#app/pages/video_editor/widgets/content/video_editor_panel_host.tsx'
import { useEditorView } from '#app/pages/video_editor/widgets/use_editor_view.ts'

/** The editor below the phone's status bar. There is nothing to see before a project is open. */
export function VideoEditorContent() {
  // The selector reduces the project to a boolean, so this component depends on its presence and
  // not on its content.
  const isOpen = useEditorView(
    'VideoEditorPageProjectChecker',
    ({ videoState }) => videoState.projectWrapper !== undefined,
  )
  // The parts mount only with a project. Should it become undefined again, they all unmount and
  // lose their local state.
  if (!isOpen) return null
  // The ratio makes a box of 375 wide 341 high. The sticker preview is passed as a child of the
  // video view, not placed beside it.
  return (
    <div className={styles.content}>
      <VideoEditorVideoView aspectRatio={375 / 341}>
        <VideoEditorPageStickerPreview />
      </VideoEditorVideoView>
      <VideoEditorPageActionRow />
      <VideoEditorPageTrackIndicatorLine />
      <VideoEditorPageTrackArea />
      <VideoEditorPageNavigation />
      <VideoEditorPageBottomActions />
      <VideoEditorPanelHost />
    </div>
  )
}
