import type { ReactNode } from 'react'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import styles from '#app/pages/video_editor/video_editor_video_view.module.css'
import { Texture } from '#toolkit/texture.tsx'

interface VideoEditorVideoViewProps {
  /** The aspect ratio of the box, in which the video is centred. */
  readonly aspectRatio: number
  /** Views over the video, in its size. */
  readonly children?: ReactNode
}

const shapes = new Map([
  [PhotoGenerateScaleType.LANDSCAPE_SCALE, 'lying'],
  [PhotoGenerateScaleType.VERTICAL_SCALE, 'standing'],
])

/** The preview of the open project. If there are several such views, the newest one shows it. */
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
