/*
 * Lays out the video view that the cover's pages share, and hands its size to the children so that
 * they can place a title over it. The size depends on the phone's screen and on the shape of the
 * project's video.
 */
import type { ReactNode } from 'react'
import styles from '#app/pages/video_editor/cover/cover_preview.module.css'
import {
  displayHeight,
  videoDisplaySize,
} from '#app/pages/video_editor/cover/video_editor_cover_tool.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { VideoEditorVideoView } from '#app/pages/video_editor/video_editor_video_view.tsx'
import type { Size } from '#proto/size.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'

/** The preview, with the children over it. */
export function CoverPreview({ children }: { readonly children: (size: Size) => ReactNode }) {
  const screen = useNotifier(phoneScreen)
  const video = useEditorView('VideoEditorCoverPreview', ({ videoState: { projectWrapper } }) => ({
    width: projectWrapper?.videoWidth ?? 0,
    height: projectWrapper?.videoHeight ?? 0,
  }))
  // Without a project both sides are 0, which counts as landscape, so the ratio below is 16 / 9
  // and not 0 / 0.
  const size = videoDisplaySize(video, screen)
  return (
    <div className={styles.preview} style={{ height: displayHeight(screen) }}>
      <div style={{ width: size.width }}>
        <VideoEditorVideoView aspectRatio={size.width / size.height}>
          {children(size)}
        </VideoEditorVideoView>
      </div>
    </div>
  )
}
