/** A template with the user's pictures in it, as a film that is drawn like every other. */

import type { Film } from '#host/engine/compositor/film.ts'
import { PlayClock } from '#host/engine/compositor/play_clock.ts'
import type { Layer } from '#host/engine/compositor/scene.ts'
import { clipLayer, coversBox, frameSize } from '#host/engine/compositor/scene_at.ts'
import { isOver, placeClips } from '#host/engine/compositor/timeline.ts'
import { layerMotion } from '#host/engine/templates/layer_motion.ts'
import {
  readLayers,
  type TemplateLayer,
  type TemplateLayers,
} from '#host/engine/templates/template_layers.ts'
import type { AnimatedSubAsset } from '#proto/gen/engine/overlays_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Prefetch: so many seconds ahead a film in a slot is opened. */
const ahead = 1.5

/**
 * Loads the template's layout once, then gives a film whose scenes are worked out anew from the
 * time asked for, with nothing kept between calls. It rejects if the project is unset or
 * readLayers refuses the layout.
 */
export async function templateFilm(saved: VideoProjectWrapper): Promise<Film> {
  const { videoEditorProject: project, duration, resDir } = saved
  if (!project) throw new Error('the project was not made ready for the engine')
  const pictures = placePictures(project.animatedSubAssets, await readLayers(resDir))
  const videos = placeClips(project.trackAssets)
  const size = frameSize(project)
  // Without a display range a picture starts and ends at 0, and sceneAt never shows it.
  const startOf = ({ picture }: PlacedPicture) => picture.displayRange?.start ?? 0
  const endOf = (placed: PlacedPicture) =>
    startOf(placed) + (placed.picture.displayRange?.duration ?? 0)
  return {
    size,
    project,
    length: duration,
    clock: new PlayClock(project.trackAssets),
    // The end of a picture's range is exclusive. With a duration of 2, a call for time 2 is
    // answered for 1.999, where a picture lasting from 1 to 2 is still seen.
    sceneAt(time) {
      // At the end there is still the last picture.
      const seconds = Math.min(time, duration - 1e-3)
      // Filtering keeps the z-order of placePictures. Of two pictures that meet at second 1, only
      // the later one is seen at 1.
      const seen = pictures
        .filter((placed) => seconds >= startOf(placed) && seconds < endOf(placed))
        .map((placed) => pictureLayer(placed, seconds - startOf(placed)))
      const video = videos.find((clip) => !isOver(clip, seconds))
      const layer = video && clipLayer(video, seconds, size)
      // A template video with an alpha channel lies over the user's pictures, any other below them.
      const steps = layer?.hasMask ? [...seen, layer] : [...(layer ? [layer] : []), ...seen]
      return { ...size, steps }
    },
    // Both bounds are exclusive: asked at 0, a picture that starts at 1 is named, one that starts
    // at 1.5 not yet. The layers are built by the same functions as in sceneAt, so the reader
    // names and paths agree with those of the later scene.
    comingAfter: (seconds) => [
      ...pictures
        .filter((placed) => startOf(placed) > seconds && startOf(placed) < seconds + ahead)
        .map((placed) => pictureLayer(placed, 0).picture),
      ...videos
        .filter(({ start }) => start > seconds && start < seconds + ahead)
        .map((video) => clipLayer(video, video.start, size).picture),
    ],
  }
}

interface PlacedPicture {
  readonly picture: AnimatedSubAsset
  readonly place: TemplateLayer
}

/** In z-order, the lowest layer first. */
function placePictures(
  pictures: readonly AnimatedSubAsset[],
  { layers }: TemplateLayers,
): PlacedPicture[] {
  // The layers lead, so the order of the project's pictures matters only within one layer. A
  // picture whose externalAssetId matches no refId is left out.
  return layers.flatMap((place) =>
    pictures
      .filter(({ externalAssetId }) => externalAssetId === place.refId)
      .map((picture) => ({ picture, place })),
  )
}

/**
 * `seconds` counts from the start of the picture's display range, not of the film. The centre of
 * the box depends on the movement alone, so a change of scale grows it evenly on all sides. In a
 * layer with x 160 and width 160, a moveX of 0.25 puts the centre at 160 + 160 * 0.75 = 280.
 */
function pictureLayer({ picture, place }: PlacedPicture, seconds: number): Layer {
  const { assetId, assetPath, clippedRange, cropOptions, keyFrames, displayRange } = picture
  // A missing or zero duration counts as one second, which avoids a division by zero.
  const motion = layerMotion(keyFrames, seconds / (displayRange?.duration || 1), place)
  const [width, height] = [place.width * motion.scaleX, place.height * motion.scaleY]
  const crop = cropOptions?.transform
  return {
    kind: 'layer',
    picture: {
      reader: `picture ${assetId}`,
      path: assetPath,
      rotation: 0,
      isClip: true,
      seconds: (clippedRange?.start ?? 0) + seconds,
    },
    box: {
      centreX: place.x + place.width * (0.5 + motion.moveX),
      centreY: place.y + place.height * (0.5 + motion.moveY),
      width,
      height,
      rotation: (place.turn ?? 0) + motion.rotation,
    },
    fit: crop?.scaleX
      ? {
          positionX: crop.positionX,
          positionY: crop.positionY,
          scaleX: crop.scaleX * motion.scaleX,
          scaleY: crop.scaleY * motion.scaleY,
        }
      : coversBox,
    hasMask: false,
    filter: null,
    backdrop: null,
  }
}
