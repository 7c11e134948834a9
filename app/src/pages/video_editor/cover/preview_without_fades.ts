/**
 * Removes fades from the preview while a cover is being chosen, since covers are drawn without
 * them.
 */

import { tellFailure } from '#app/pages/video_editor/editing/edit_project.ts'
import { resendProject, runEdit } from '#app/pages/video_editor/editing/edit_queue.ts'
import { videoEditorPageProjectWrapper } from '#app/pages/video_editor/editing/editor_store.ts'
import { sendToEngine } from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { changed } from '#proto/changed.ts'
import { type TransitionParam, VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Returns the function that restores the fades. */
export function hideFades(): () => void {
  const sending = runEdit(async () => {
    const project = videoEditorPageProjectWrapper()
    if (project) await sendToEngine(withoutFades(project))
  })
  tellFailure(sending)
  return () => tellFailure(resendProject())
}

/** The times do not change, since clips do not overlap in a fade. */
function withoutFades(project: VideoProjectWrapper): VideoProjectWrapper {
  const { videoEditorProject: film } = project
  if (!film) return project
  const trackAssets = film.trackAssets.map((clip) =>
    isFade(clip.transitionParam) ? changed(clip, { transitionParam: undefined }) : clip,
  )
  const transitionHead = isFade(film.transitionHead) ? undefined : film.transitionHead
  return changed(project, {
    videoEditorProject: changed(film, { transitionHead, trackAssets }),
  })
}

const isFade = (transition: TransitionParam | undefined) =>
  transition?.type === VideoTransitionType.FADE_BLACK ||
  transition?.type === VideoTransitionType.FADE_WHITE
