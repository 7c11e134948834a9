/**
 * Simple scenes: an upright video, with nothing but still overlays. Most moments of most films are
 * so.
 */

import type { VideoSample } from 'mediabunny'
import { coveringQuad, type Quad, quadOf, storedPicture } from '#host/engine/compositor/quad.ts'
import type { Backdrop, Layer, Scene, Step } from '#host/engine/compositor/scene.ts'
import type { LoadedPicture, SceneFiles } from '#host/engine/compositor/webgl/scene_files.ts'
import { hasPlainPlanes } from '#host/engine/media/decoded_frame.ts'

export interface SimpleScene {
  readonly film: Layer
  readonly sample: VideoSample
  readonly quad: Quad
  /** What fills the room beside the video, with the place of its picture. */
  readonly backdrop: (Backdrop & { readonly quad: Quad }) | null
  readonly overlays: readonly Layer[]
}

/** Null for any other scene. */
export function simpleScene(scene: Scene, files: SceneFiles<LoadedPicture>): SimpleScene | null {
  const [film, ...overlays] = scene.steps
  if (film?.kind !== 'layer' || film.hasMask || film.opacity < 1 || film.box.rotation) return null
  const sampleOf = ({ picture }: Layer) => files.pictures.get(picture.reader)?.sample
  const isStill = (step: Step): step is Layer =>
    step.kind === 'layer' &&
    !(step.hasMask || step.filter || step.backdrop || step.picture.rotation) &&
    !sampleOf(step)
  const sample = sampleOf(film)
  if (!sample || !hasPlainPlanes(sample) || !overlays.every(isStill)) return null

  const picture = storedPicture(sample)
  const quad = quadOf(film, picture, scene)
  // Enlarged more, the low resolution of the chroma planes would be visible.
  if (quad.shrinking < 0.5) return null
  const backdrop =
    film.backdrop && !quad.coversFrame
      ? { ...film.backdrop, quad: coveringQuad(film, picture, scene) }
      : null
  return { film, sample, quad, backdrop, overlays }
}
