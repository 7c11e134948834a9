/** The common form of an edited project and a template, for preview, stills and export. */

import { PlayClock } from '#host/engine/compositor/play_clock.ts'
import type { FilePicture, Scene } from '#host/engine/compositor/scene.ts'
import { clipLayer, frameSize, sceneAt } from '#host/engine/compositor/scene_at.ts'
import { epsilon, placeClips } from '#host/engine/compositor/timeline.ts'
import type { VideoEditorProject } from '#proto/gen/engine/project_pb.js'
import type { Size } from '#proto/size.ts'

/** All times are seconds of the project. */
export interface Film {
  readonly size: Size
  readonly length: number
  /** Maps project time to playback time, which depends on the clips' speeds. */
  readonly clock: PlayClock
  /** The cover that the user has chosen, for lists. */
  readonly coverPath?: string
  /** The project whose clips and songs are heard. */
  readonly project: VideoEditorProject
  /** The app itself shows some texts over its preview. */
  sceneAt(seconds: number, isPreview: boolean): Scene
  /** For prefetching: the first frames of the clips that become visible soon after this time. */
  comingAfter(seconds: number): readonly FilePicture[]
}

/** Pictures per second of playback, in the preview as in an exported film. */
export const frameRate = 30

/** Seconds by which the next clip is prefetched. */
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
        // Where a transition begins, the next clip is not visible yet and must stay open.
        .filter(({ first }) => first > seconds - epsilon && first < seconds + ahead)
        .map(({ clip, first }) => clipLayer(clip, first, size).picture),
  }
}

/** The same film without fades to black and white, for covers and thumbnails. */
export function withoutFades(film: Film): Film {
  const clear = clearFilms.get(film) ?? {
    ...film,
    sceneAt(seconds: number, isPreview: boolean) {
      const scene = film.sceneAt(seconds, isPreview)
      return { ...scene, steps: scene.steps.filter(({ kind }) => kind !== 'fade') }
    },
  }
  clearFilms.set(film, clear)
  return clear
}

const clearFilms = new WeakMap<Film, Film>()
