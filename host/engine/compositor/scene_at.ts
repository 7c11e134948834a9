/** Makes the scene of a project at a time, as a pure function of the project. */

import { fileSeconds } from '#host/engine/compositor/clip_at.ts'
import type {
  Backdrop,
  Box,
  Effect,
  Fade,
  Layer,
  Scene,
  Step,
} from '#host/engine/compositor/scene.ts'
import { epsilon, isOver, type PlacedClip, placeClips } from '#host/engine/compositor/timeline.ts'
import type { AssetTransform, TimeRange } from '#proto/gen/engine/basics_pb.js'
import {
  type TrackAsset,
  TrackAssetPositioningMethod,
  type TransitionParam,
  VideoTransitionType,
} from '#proto/gen/engine/clip_pb.js'
import type { AE2EffectTimeline } from '#proto/gen/engine/effects_pb.js'
import { BlurType } from '#proto/gen/engine/frame_fill_pb.js'
import { YuvAlphaType } from '#proto/gen/engine/media_file_pb.js'
import type { SubAsset } from '#proto/gen/engine/overlays_pb.js'
import type { VideoEditorProject } from '#proto/gen/engine/project_pb.js'
import type { Size } from '#proto/size.ts'

const usualSize: Size = { width: 720, height: 1280 }

/** Clamped: before the beginning the first frame, after the end the last. */
export function sceneAt(project: VideoEditorProject, seconds: number, isPreview: boolean): Scene {
  const frame = frameSize(project)
  const clips = placeClips(project.trackAssets)
  // The order matters, since an effect changes all that was drawn before it: clips and fades go
  // through the effects, while overlays come last and stay as they are.
  return {
    ...frame,
    steps: [
      ...trackSteps(clips, seconds, frame),
      ...shades(project.transitionHead, clips, seconds),
      ...effects(project.ae2Effects, seconds),
      ...overlays(project.subAssets, seconds, frame, isPreview),
    ],
  }
}

export function frameSize({ projectOutputWidth, projectOutputHeight }: VideoEditorProject): Size {
  // Both sides must be known: 1920 by 0 gives the usual 720 by 1280, not a mixture of the two.
  const isKnown = projectOutputWidth > 0 && projectOutputHeight > 0
  return isKnown ? { width: projectOutputWidth, height: projectOutputHeight } : usualSize
}

function trackSteps(clips: readonly PlacedClip[], seconds: number, frame: Size): Step[] {
  // When all clips are over the index is -1, and `at(-1)` gives the last clip, which holds its
  // last frame. Without clips `now` is undefined and the track draws nothing.
  const index = clips.findIndex((clip) => !isOver(clip, seconds))
  const now = clips.at(index)
  if (!now) return []
  // Without this check, an index of -1 would make the first clip follow the last one.
  const next = index < 0 ? undefined : clips[index + 1]
  const from = clipLayer(now, seconds, frame)
  // Runs from 0 at `next.start - next.mixed` to 1 at `next.start`. With a start of 5 s and 1 s
  // mixed, 4.5 s gives 0.5. Before that the progress is negative, and the current clip is drawn
  // alone, as it is where nothing is mixed.
  const progress = next?.mixed ? 1 + (seconds - next.start) / next.mixed : 0
  if (!next || progress <= 0) return [from]
  // The transition belongs to the clip that it leaves, not to the one that it leads to.
  const type = now.clip.transitionParam?.type ?? VideoTransitionType.NONE
  return [{ kind: 'transition', type, from, to: clipLayer(next, seconds, frame), progress }]
}

/** A clip as it fills the frame. */
export function clipLayer(placed: PlacedClip, seconds: number, frame: Size): Layer {
  const { clip } = placed
  const { colorFilter, positioningMethod } = clip
  const fills = positioningMethod === TrackAssetPositioningMethod.TRACK_ASSET_POSITIONING_FILL
  // The first resource file is the filter's picture; without one the layer has no filter. The
  // intensity is in percent: 40 becomes a strength of 0.4, and 150 is cut to 1.
  const [filterPicture] = colorFilter?.resourceFiles ?? []
  return {
    kind: 'layer',
    picture: {
      reader: `clip ${clip.assetId}`,
      path: clip.assetPath,
      seconds: fileSeconds(placed, seconds),
      rotation: clip.rotationDeg,
      isClip: true,
    },
    box: placeBox(frame, frame, clip.assetTransform),
    fit: fills ? coversBox : 'contain',
    hasMask: clip.alphaInfo === YuvAlphaType.LEFT_RIGHT,
    filter:
      colorFilter?.type && filterPicture
        ? { path: filterPicture, strength: share(colorFilter.intensity / 100) }
        : null,
    backdrop: backdropOf(clip),
  }
}

/** The default crop, which covers the box. */
export const coversBox = { positionX: 50, positionY: 50, scaleX: 0, scaleY: 0 } as const

/**
 * The box of a picture of this size. A scale of 0 stands for an unset transform: the picture then
 * keeps its size in the middle of the frame.
 */
function placeBox(size: Size, frame: Size, transform: AssetTransform | undefined): Box {
  const { width, height } = size
  // One scale of 0 is enough to count as unset, and the position and rotation are then ignored
  // too.
  if (!transform?.scaleX || !transform.scaleY) {
    return { centreX: frame.width / 2, centreY: frame.height / 2, width, height, rotation: 0 }
  }
  // Positions are percentages of the frame and scales percentages of `size`. In a frame 720 wide,
  // a `positionX` of 25 puts the centre at 180, and a `scaleX` of 50 makes a picture of that width
  // 360 wide.
  return {
    centreX: (frame.width * transform.positionX) / 100,
    centreY: (frame.height * transform.positionY) / 100,
    width: (width * transform.scaleX) / 100,
    height: (height * transform.scaleY) / 100,
    rotation: transform.rotate,
  }
}

function backdropOf({ paddingAreaOptions, alphaInfo }: TrackAsset): Backdrop | null {
  // A clip with any kind of alpha information gets no backdrop, even if the project asks for one.
  if (!paddingAreaOptions?.useCurrentFrame || alphaInfo) return null
  const {
    type,
    gaussianBlurRadius = 0,
    blackAlpha = 0,
  } = paddingAreaOptions.currentFrameBlurOptions ?? {}
  // Missing options still give a backdrop, neither blurred nor darkened. The radius counts only
  // for the Gaussian type.
  return { blur: type === BlurType.GAUSSIAN ? gaussianBlurRadius : 0, darkness: share(blackAlpha) }
}

/** Fades through black or white where clips meet, where the film begins and where it ends. */
function shades(
  head: TransitionParam | undefined,
  clips: readonly PlacedClip[],
  seconds: number,
): Fade[] {
  // One border at the start and one at the end of each clip. Only the start and the last clip's
  // end are outer.
  const borders = [
    { at: 0, transition: head, isOuter: true },
    ...clips.map(({ clip, end }, index) => ({
      at: end,
      transition: clip.transitionParam,
      isOuter: index === clips.length - 1,
    })),
  ]
  return borders.flatMap(({ at, transition, isOuter }) => {
    const colour = transition && fadeColours.get(transition.type)
    if (!colour) return []
    // At an outer border only one side lies within the film, so the fade takes its whole duration
    // there. A 1 s fade at a cut at 4 s runs from 3.5 to 4.5 s, with an opacity of 0.5 at 4.25 s.
    const reach = isOuter ? transition.duration : transition.duration / 2
    // A duration of 0 gives minus infinity or, exactly on the border, NaN; neither is above 0, so
    // no fade is drawn.
    const opacity = 1 - Math.abs(seconds - at) / reach
    return opacity > 0 ? [{ kind: 'fade', colour, opacity }] : []
  })
}

const fadeColours = new Map<VideoTransitionType, Fade['colour']>([
  [VideoTransitionType.FADE_BLACK, 'black'],
  [VideoTransitionType.FADE_WHITE, 'white'],
])

function effects(timeline: AE2EffectTimeline | undefined, seconds: number): Effect[] {
  return (timeline?.params ?? []).flatMap(({ configFile, displayRange }) => {
    // The effect's script gets the time since its own start, not that of the project.
    const since = sinceStart(displayRange, seconds)
    if (since === null || !configFile) return []
    return [{ kind: 'effect', path: configFile, seconds: since }]
  })
}

/** Null before and after the range. Where two ranges meet, only the second one is on. */
function sinceStart(range: TimeRange | undefined, seconds: number): number | null {
  const { start = 0, duration = 0 } = range ?? {}
  // `epsilon` moves both ends of the range alike. A time that rounding puts just before a border
  // thus already belongs to the second range and no longer to the first.
  const since = seconds - start + epsilon
  // `Math.max` keeps such a time from coming out slightly negative. A missing range has the
  // duration 0 and is never on.
  return since >= 0 && since < duration ? Math.max(0, seconds - start) : null
}

/** Texts and other pictures that are drawn for the whole frame. */
function overlays(
  subAssets: readonly SubAsset[],
  seconds: number,
  frame: Size,
  isPreview: boolean,
): Layer[] {
  return subAssets.flatMap((overlay) => {
    const { assetPath, displayRange, hiddenInPreview } = overlay
    const since = sinceStart(displayRange, seconds)
    // Overlays without a file are left out silently. Those hidden in the preview are still drawn
    // when `isPreview` is false. The rest keep their order, so later ones cover earlier ones.
    if (since === null || !assetPath || (isPreview && hiddenInPreview)) return []
    return [
      {
        kind: 'layer',
        picture: {
          reader: `overlay ${overlay.assetId}`,
          path: assetPath,
          seconds: since,
          rotation: 0,
          isClip: false,
        },
        box: placeBox(frame, frame, overlay.assetTransform),
        fit: 'contain',
        hasMask: false,
        filter: null,
        backdrop: null,
      },
    ]
  })
}

/**
 * Limits a value to the range from 0 to 1.
 */
const share = (value: number) => Math.min(Math.max(value, 0), 1)
