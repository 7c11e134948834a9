import type { ReactNode } from 'react'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import styles from '#app/pages/video_editor/video_editor_video_view.module.css'
import { Texture } from '#toolkit/texture.tsx'

interface VideoEditorVideoViewProps {
  /** Of the box, as wide as there is room; the video lies in its middle. */
  readonly aspectRatio: number
  /** They lie over the video and are as large. */
  readonly children?: ReactNode
}

const shapes = new Map([
  [PhotoGenerateScaleType.LANDSCAPE_SCALE, 'lying'],
  [PhotoGenerateScaleType.VERTICAL_SCALE, 'standing'],
])

/** The preview of the open project. The newest of several views shows it. */
export function VideoEditorVideoView({ aspectRatio, children }: VideoEditorVideoViewProps) {
  const { scaleType, texture } = useEditorView(
    'VideoEditorVideoViewWidget',
    ({ videoPageState }) => ({
      scaleType: videoPageState.scaleType,
      texture: videoPageState.texture,
    }),
  )
  const shape = scaleType === undefined ? 'square' : shapes.get(scaleType)
  return (
    <div className={styles.box} style={{ aspectRatio }}>
      <div className={styles.video} data-shape={shape}>
        <Texture id={texture} />
        {children}
      </div>
    </div>
  )
}
