import { useLayoutEffect } from 'react'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { frameSizeOnScreen, shapeOf } from '#app/pages/video_editor/project/edits/change_shape.ts'
import { findById } from '#app/pages/video_editor/project/project_element.ts'
import { updateDisplaySize } from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import type { Size } from '#proto/size.ts'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen, upright } from '#toolkit/screen.ts'

/**
 * The pixels by which the editor's video is moved up, so that the open panel does not cover the
 * subtitle.
 */
export const videoLift = new Notifier(0)

/** For the panel in which the text of the subtitle is edited. */
export function useSubtitleInSight(id: bigint, panelHeight: number): void {
  const screen = useNotifier(phoneScreen)
  const { subtitle, shape, isOpen } = useEditorView(
    'SubtitleInSight',
    ({ videoState: { projectWrapper: project }, videoPageState }) => ({
      subtitle: findById(project?.subtitleAssets ?? [], id),
      shape: project && shapeOf(project),
      isOpen: videoPageState.showEditorText,
    }),
  )
  useLayoutEffect(() => {
    if (!isOpen || !subtitle || shape === undefined || panelHeight === 0) return
    const { width } = upright(screen)
    const free = screen.height - screen.insetTop - panelHeight
    const end = Math.min(endOf(subtitle, frameSizeOnScreen(shape, width), width), boxHeight(width))
    videoLift.value = Math.max(0, Math.round(end - free))
    return () => {
      videoLift.value = 0
    }
  }, [subtitle, shape, isOpen, panelHeight, screen])
}

/** The height of the dark box behind the video. */
const boxHeight = (width: number) => (width * 341) / 375

/** The lower end of the subtitle's frame, in pixels from the top of the box. */
function endOf(subtitle: PMVideoSubtitleAssetModel, frame: Size, width: number): number {
  const { displaySize, scale, offset } = updateDisplaySize(subtitle)
  const middle = (boxHeight(width) - frame.height) / 2 + (offset?.dy ?? 0.5) * frame.height
  return middle + ((displaySize?.height ?? 0) * scale) / 2
}
