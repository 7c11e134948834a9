/**
 * Plain scenes: a film that fills the frame, with nothing but still pictures over it. Most moments
 * of most films are so.
 */

import type { VideoSample } from 'mediabunny'
import type { LoadedPicture, SceneFiles } from '#host/engine/compositor/painting/scene_files.ts'
import { type Quad, quadOf } from '#host/engine/compositor/quad.ts'
import type { Layer, Scene, Step } from '#host/engine/compositor/scene.ts'

export interface PlainScene {
  readonly film: Layer
  /** The film's picture, and where it lies: never aslant. */
  readonly sample: VideoSample
  readonly quad: Quad
  readonly overlays: readonly Layer[]
}

/** Null for any other scene. */
export function plainScene(scene: Scene, files: SceneFiles<LoadedPicture>): PlainScene | null {
  const [film, ...overlays] = scene.steps
  if (film?.kind !== 'layer' || film.hasMask || film.opacity < 1) return null
  const picture = files.pictures.get(film.picture.reader)
  const isStill = (step: Step): step is Layer =>
    step.kind === 'layer' &&
    !(step.hasMask || step.filter || step.backdrop || step.picture.turn) &&
    files.pictures.get(step.picture.reader)?.kind !== 'film'
  if (picture?.kind !== 'film' || !overlays.every(isStill)) return null

  const { sample } = picture
  const size = { width: sample.squarePixelWidth, height: sample.squarePixelHeight }
  const quad = quadOf(film, size, sample.rotation + film.picture.turn, scene)
  // Where a film is drawn at less than half its size, more pixels count than those next to a point.
  const isPlain = sample.format === 'I420' && quad.coversFrame && quad.shrinking <= 2
  return isPlain ? { film, sample, quad, overlays } : null
}
