/** Stills of projects, for callers that ask for many of the same project. */

import { clipAt } from '#host/engine/compositor/clip_at.ts'
import { editedFilm } from '#host/engine/compositor/film.ts'
import { drawFilmStill } from '#host/engine/compositor/film_stills.ts'
import { drawStill } from '#host/engine/media/stills.ts'
import type { VideoEditorProject } from '#proto/gen/engine/project_pb.js'
import type { Size } from '#proto/size.ts'

/** An encoded picture of exactly this size. Rejects when `signal` has aborted. */
export type DrawProjectStill = (
  seconds: number,
  size: Size,
  signal: AbortSignal,
) => Promise<Uint8Array>

export function projectStills(project: VideoEditorProject): DrawProjectStill {
  if (project.projectOutputWidth > 0) {
    const film = editedFilm(project)
    return (seconds, size, signal) => drawFilmStill(film, seconds, size, signal)
  }
  // A project of bare files has no output size: each picture covers the still.
  return async (seconds, size, signal) => {
    const moment = clipAt(project.trackAssets, seconds)
    if (!moment) throw new Error('the project has no clips')
    const picture = { path: moment.clip.assetPath, seconds: moment.seconds }
    return drawStill({ ...picture, ...size, fit: 'cover' }, signal)
  }
}
