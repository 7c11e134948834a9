/*
 * Draws the preview as a frame whose shape follows the project's scale type, with the texture of
 * the player inside. The frame and the player each read their own part of the page state, so the
 * frame does not depend on the texture id.
 */
import type { ReactNode } from 'react'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import styles from '#app/pages/video_editor/widgets/content/video_editor_page_preview.module.css'
import { useEditorView } from '#app/pages/video_editor/widgets/use_editor_view.ts'
import { Texture } from '#toolkit/texture.tsx'

/**
 * A scale type that is not listed here gives undefined, and React then leaves out data-shape. Only
 * a scale type that is itself undefined gives the square.
 */
const shapes = new Map([
  [PhotoGenerateScaleType.LANDSCAPE_SCALE, 'lying'],
  [PhotoGenerateScaleType.VERTICAL_SCALE, 'standing'],
])

/** The video's frame in the middle of its box; the children lie over the video. */
export function VideoEditorPagePreview({ children }: { readonly children?: ReactNode }) {
  const scaleType = useEditorView(
    'VideoEditorPagePreview',
    ({ videoPageState }) => videoPageState.scaleType,
  )
  return (
    <div className={styles.preview}>
      <div
        className={styles.frame}
        data-shape={scaleType === undefined ? 'square' : shapes.get(scaleType)}
      >
        <VideoEditorPagePlayer />
        {children}
      </div>
    </div>
  )
}

function VideoEditorPagePlayer() {
  const texture = useEditorView(
    'VideoEditorPagePlayer',
    ({ videoPageState }) => videoPageState.texture,
  )
  return <Texture id={texture} />
}
