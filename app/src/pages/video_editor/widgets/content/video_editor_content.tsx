import { tryExport } from '#app/pages/video_editor/tool/export_gate.ts'
import { exitPreview } from '#app/pages/video_editor/tool/leave_editor.ts'
import { playOrPauseVideo } from '#app/pages/video_editor/tool/preview_control.ts'
import type { TrackScrollController } from '#app/pages/video_editor/tool/track_scroll_controller.ts'
import { VideoEditorImageDisplay } from '#app/pages/video_editor/tool/video_editor_image_display.tsx'
import { totalDurationInUserTime } from '#app/pages/video_editor/tool/video_editor_time.ts'
import styles from '#app/pages/video_editor/widgets/content/video_editor_content.module.css'
import { VideoEditorPanelHost } from '#app/pages/video_editor/widgets/content/video_editor_panel_host.tsx'
import { useStoreConnection } from '#app/redux/store.ts'
import { Texture } from '#toolkit/texture.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/** What the editor shows below the phone's status bar. */
export function VideoEditorContent({
  trackScrollController,
}: {
  readonly trackScrollController: TrackScrollController
}) {
  const project = useStoreConnection(({ videoState }) => videoState.projectWrapper)
  const {
    texture,
    textureWidth = 9,
    textureHeight = 16,
    isPlaying,
    currentTime,
  } = useStoreConnection(({ videoPageState }) => videoPageState)
  return (
    <div className={styles.content}>
      <div className={styles.bar}>
        <button type="button" onClick={exitPreview}>
          关闭
        </button>
        <button type="button" onClick={() => unawaited(tryExport(), 'exporting')}>
          导出
        </button>
      </div>
      <div className={styles.preview}>
        <div
          style={{
            aspectRatio: textureWidth / textureHeight,
            [textureWidth > textureHeight ? 'width' : 'height']: '100%',
          }}
        >
          <Texture id={texture} />
        </div>
      </div>
      <div className={styles.bar}>
        <button type="button" onClick={() => playOrPauseVideo(!isPlaying)}>
          {isPlaying ? '暂停' : '播放'}
        </button>
        <span>
          {currentTime.start.toFixed(2)}/
          {(project ? totalDurationInUserTime(project).duration : 0).toFixed(2)}
        </span>
      </div>
      <div className={styles.timeline} ref={trackScrollController.attach}>
        {project?.trackAssets.map((clip) => (
          <VideoEditorImageDisplay key={String(clip.base?.assetId)} clip={clip} time={0} />
        ))}
      </div>
      <VideoEditorPanelHost />
    </div>
  )
}
