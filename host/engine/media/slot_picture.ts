/** Draws single frames into slots. */

import type { VideoSample } from 'mediabunny'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { frameAt } from '#host/engine/media/film_frames.ts'
import { isPhoto, readPhoto } from '#host/engine/media/photo_file.ts'
import { type Crop, placeInSlot, type Rectangle } from '#host/engine/media/slot_geometry.ts'
import type { Size } from '#proto/size.ts'

/** The photo, or the video frame at that time. The caller closes it. */
export async function pictureAt(path: string, seconds: number): Promise<VideoSample> {
  if (await isPhoto(path)) return readPhoto(path)
  return readFilm(path, async (film) => frameAt(await videoTrack(film), seconds))
}

export function uprightSize({ displayWidth, displayHeight }: VideoSample): Size {
  return { width: displayWidth, height: displayHeight }
}

/** The canvas is the slot; what the picture leaves free of it stays as it is. */
export function drawInSlot(
  context: OffscreenCanvasRenderingContext2D,
  picture: VideoSample,
  crop: Crop,
): void {
  const { source, target } = placeInSlot(uprightSize(picture), context.canvas, crop)
  context.imageSmoothingQuality = 'high'
  picture.draw(context, ...sides(source), ...sides(target))
}

const sides = ({ x, y, width, height }: Rectangle) => [x, y, width, height] as const
