/**
 * A scene: what a project looks like at one moment, as a list of steps for the painter (a display
 * list). Each step draws over what the steps before it have drawn, or changes it. Nothing here
 * knows the size of a file's picture.
 */

import type { Crop } from '#host/engine/media/slot_geometry.ts'
import type { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import type { Size } from '#proto/size.ts'

export interface Scene extends Size {
  readonly steps: readonly Step[]
}

/** All layers of the scene, with those that a transition mixes. */
export function layersOf({ steps }: Scene): Layer[] {
  return steps.flatMap((step) => {
    if (step.kind === 'transition') return [step.from, step.to]
    return step.kind === 'layer' ? [step] : []
  })
}

export type Step = Layer | Transition | Fade | Effect

/** One picture in its place. */
export interface Layer {
  readonly kind: 'layer'
  readonly picture: FilePicture
  readonly box: Box
  /** All of the picture within the box; or, with a crop, the part of it that fills the box. */
  readonly fit: 'contain' | Crop
  /** Videos may carry their alpha channel as greyscale in the right half. */
  readonly hasMask: boolean
  readonly filter: ColourFilter | null
  /** What fills the rest of the frame; null leaves there what was drawn before. */
  readonly backdrop: Backdrop | null
}

/** The picture that a film has at a time, or a photo. */
export interface FilePicture {
  /** Names the place where the file is shown: each place reads its film on its own. */
  readonly reader: string
  readonly path: string
  /** The clip, where `path` names its proxy: it is read when the proxy cannot be. */
  readonly proxyOf?: string
  /** Into the file. */
  readonly seconds: number
  /** Degrees clockwise by which the user has turned it, in quarters. */
  readonly rotation: number
  /** Whether the film is made of it, and must not be written without it. */
  readonly isClip: boolean
}

/** In pixels of the frame. */
export interface Box extends Size {
  readonly centreX: number
  readonly centreY: number
  /** Degrees clockwise about the centre. */
  readonly rotation: number
}

/** A colour filter, whose picture is a lookup table (LUT). */
export interface ColourFilter {
  readonly path: string
  /** From 0, which changes nothing, to 1. */
  readonly strength: number
}

/** The layer's own picture behind it, enlarged and blurred. */
export interface Backdrop {
  /** As a share of the frame's longer side. */
  readonly blur: number
  /** 1 is black. */
  readonly darkness: number
}

/** A transition from one clip to the next. */
export interface Transition {
  readonly kind: 'transition'
  readonly type: VideoTransitionType
  readonly from: Layer
  readonly to: Layer
  /** From 0 to 1. */
  readonly progress: number
}

/** A fade: a colour over the whole frame. */
export interface Fade {
  readonly kind: 'fade'
  readonly colour: 'black' | 'white'
  readonly opacity: number
}

/** Post-processing: changes all that was drawn before. */
export interface Effect {
  readonly kind: 'effect'
  /** The effect's script, see `effect_script.ts`. */
  readonly path: string
  /** Since the effect began. */
  readonly seconds: number
}
