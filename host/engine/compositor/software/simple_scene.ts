/**
 * Simple scenes: an upright video, or two that cross-fade, with nothing but a fade and still overlays
 * over it. Most moments of most films are so.
 */

import type { VideoSample } from 'mediabunny'
import { coveringQuad, type Quad, quadOf, storedPicture } from '#host/engine/compositor/quad.ts'
import type { Backdrop, Fade, Layer, Scene, Step } from '#host/engine/compositor/scene.ts'
import type { LoadedPicture, SceneFiles } from '#host/engine/compositor/webgl/scene_files.ts'
import { isCrossFade } from '#host/engine/compositor/webgl/transitions.ts'
import { hasPlainPlanes, isPlainRgb } from '#host/engine/media/decoded_frame.ts'

export interface SimpleFilm {
  readonly layer: Layer
  readonly sample: VideoSample
  readonly quad: Quad
  /** What fills the room beside the video, with the place of its picture. */
  readonly backdrop: (Backdrop & { readonly quad: Quad }) | null
}

export interface SimpleScene {
  /** The second one is there while the first fades into it. */
  readonly films: readonly SimpleFilm[]
  /** The share of the second film, from 0 to 1. */
  readonly progress: number
  readonly fade: Fade | null
  readonly overlays: readonly Layer[]
}

/** Null for any other scene. */
export function simpleScene(scene: Scene, files: SceneFiles<LoadedPicture>): SimpleScene | null {
  const [track, ...others] = scene.steps
  const fade = others[0]?.kind === 'fade' ? others[0] : null
  const overlays = fade ? others.slice(1) : others
  const isStill = (step: Step): step is Layer =>
    step.kind === 'layer' &&
    !(step.hasMask || step.filter || step.backdrop || step.picture.rotation) &&
    !files.pictures.get(step.picture.reader)?.sample
  if (!overlays.every(isStill)) return null

  const films = layersOf(track).map((layer) => simpleFilm(layer, scene, files))
  if (films.length === 0 || !films.every((film) => film !== null)) return null
  const progress = track?.kind === 'transition' ? track.progress : 0
  return { films, progress, fade, overlays }
}

/** Those of the main track, if they are drawn one over the other. */
function layersOf(track: Step | undefined): readonly Layer[] {
  if (track?.kind === 'transition' && isCrossFade(track.type)) return [track.from, track.to]
  return track?.kind === 'layer' ? [track] : []
}

function simpleFilm(
  layer: Layer,
  scene: Scene,
  files: SceneFiles<LoadedPicture>,
): SimpleFilm | null {
  if (layer.hasMask || layer.box.rotation) return null
  const sample = files.pictures.get(layer.picture.reader)?.sample
  if (!sample || !(hasPlainPlanes(sample) || isPlainRgb(sample))) return null
  const picture = storedPicture(sample)
  const quad = quadOf(layer, picture, scene)
  // Enlarged more, the low resolution of the chroma planes would be visible.
  if (quad.shrinking < 0.5) return null
  const backdrop =
    layer.backdrop && !quad.coversFrame
      ? { ...layer.backdrop, quad: coveringQuad(layer, picture, scene) }
      : null
  return { layer, sample, quad, backdrop }
}
