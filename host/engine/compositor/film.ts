/** What preview, stills and export draw, whether it comes from the editor or from a template. */

import { PlayClock } from '#host/engine/compositor/play_clock.ts'
import type { FilePicture, Scene } from '#host/engine/compositor/scene.ts'
import { clipLayer, frameSize, sceneAt } from '#host/engine/compositor/scene_at.ts'
import { epsilon, placeClips } from '#host/engine/compositor/timeline.ts'
import type { Size } from '#host/engine/media/canvas.ts'
import type { VideoEditorProject } from '#proto/gen/engine/project_pb.js'

/** All times are seconds of the project. */
export interface Film {
  readonly size: Size
  readonly length: number
  /** How project time passes while the film is played. */
  readonly clock: PlayClock
  /** The picture that the user has given it, for lists. */
  readonly coverPath?: string
  /** Where its sound comes from. */
  readonly project: VideoEditorProject
  /** The app itself shows some texts over its preview. */
  sceneAt(seconds: number, isPreview: boolean): Scene
  /** The first pictures of what is not seen yet, but soon after this time. */
  comingAfter(seconds: number): readonly FilePicture[]
}

/** So many seconds ahead the next clip is opened. */
const ahead = 1.5

/** `length`: the app compares the time of the end with its own sum. */
export function editedFilm(project: VideoEditorProject, length?: number): Film {
  const clips = placeClips(project.trackAssets)
  const size = frameSize(project)
  return {
    size,
    project,
    length: length || (clips.at(-1)?.end ?? 0),
    clock: new PlayClock(project.trackAssets),
    sceneAt: (seconds, isPreview) => sceneAt(project, seconds, isPreview),
    comingAfter: (seconds) =>
      clips
        .map((clip) => ({ clip, first: clip.start - clip.mixed }))
        // Where a transition begins, the next clip is not seen yet and must stay open.
        .filter(({ first }) => first > seconds - epsilon && first < seconds + ahead)
        .map(({ clip, first }) => clipLayer(clip, first, size).picture),
  }
}

/** The same film without its ways through black and white, for pictures that stand for it. */
export function withoutFades(film: Film): Film {
  const clear = clearFilms.get(film) ?? {
    ...film,
    sceneAt(seconds: number, isPreview: boolean) {
      const scene = film.sceneAt(seconds, isPreview)
      return { ...scene, steps: scene.steps.filter(({ kind }) => kind !== 'shade') }
    },
  }
  clearFilms.set(film, clear)
  return clear
}

const clearFilms = new WeakMap<Film, Film>()
