/**
 * Composes the user's photo into the pictures of a template, one for each of its slots. There is no
 * face detection: the middle of the photo goes into an oval in the middle of each picture.
 */

import type { VideoSample } from 'mediabunny'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { drawInSlot, pictureAt, uprightSize } from '#host/engine/media/slot_picture.ts'
import { savePhoto } from '#host/engine/transcode/slot_photo.ts'
import { files } from '#platform/files.ts'
import type { FaceReplace } from '#proto/gen/template_pb.js'

/**
 * The template keeps its pictures in the folder "faces", named in the order of the slots. The new
 * ones lie beside the photo.
 */
export async function facePictures(photoPath: string, faces: FaceReplace): Promise<string[]> {
  const folder = `${faces.faceModelPath}/faces`
  const names = (await files.list(folder)).slice(0, faces.faceReplaceNum)
  if (names.length < faces.faceReplaceNum) {
    throw new Error(`${folder} has no picture for slot ${names.length + 1}`)
  }
  const photo = await pictureAt(photoPath, 0)
  const paths: string[] = []
  for (const [slot, name] of names.entries()) {
    const scene = await pictureAt(`${folder}/${name}`, 0)
    const path = `${photoPath.replace(/\.\w+$/, '')}_face_${slot + 1}.jpg`
    await savePhoto(path, withFace(scene, photo))
    scene.close()
    paths.push(path)
  }
  photo.close()
  return paths
}

function withFace(scene: VideoSample, photo: VideoSample): OffscreenCanvas {
  const { width, height } = uprightSize(scene)
  const context = canvasFor({ width, height })
  scene.draw(context, 0, 0)
  const side = Math.min(width, height)
  const face = canvasFor({ width: Math.ceil(side * 0.5), height: Math.ceil(side * 0.65) })
  drawInSlot(face, photo, { positionX: 50, positionY: 50, scaleX: 0, scaleY: 0 })
  const oval = face.canvas
  context.ellipse(width / 2, height / 2, oval.width / 2, oval.height / 2, 0, 0, 2 * Math.PI)
  context.clip()
  context.drawImage(oval, (width - oval.width) / 2, (height - oval.height) / 2)
  return context.canvas
}
