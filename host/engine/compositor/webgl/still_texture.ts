/** Textures of photos and drawn pictures. */

import { visibleBounds } from '#host/engine/compositor/visible_bounds.ts'
import { makeTexture } from '#host/engine/compositor/webgl/surfaces.ts'
import type { PictureTexture } from '#host/engine/compositor/webgl/video_texture.ts'
import { canvasFor } from '#host/engine/media/canvas.ts'
import type { Rectangle } from '#host/engine/media/slot_geometry.ts'
import { files } from '#platform/files.ts'

/** Pixels on the longer side: more would hardly be seen and fill the memory. */
const largest = 2560

export async function loadStill(gl: WebGL2RenderingContext, path: string): Promise<PictureTexture> {
  const bytes = await files.read(path)
  const picture = await decode(new Blob([new Uint8Array(bytes)]))
  const { width, height } = picture
  const isJpeg = bytes[0] === 0xff
  const visible = isJpeg ? null : boundsIn(picture)
  const texture = makeTexture(gl)
  gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, picture)
  picture.close()
  // Mipmaps against aliasing: what is larger than the frame is drawn small.
  if (Math.max(width, height) > Math.max(gl.canvas.width, gl.canvas.height)) {
    gl.generateMipmap(gl.TEXTURE_2D)
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR_MIPMAP_NEAREST)
  }
  const stored = { width, height, rotation: 0, flip: false }
  return { planes: [texture], conversion: null, stored, visible }
}

/** Upright, with the Exif orientation applied. */
async function decode(file: Blob): Promise<ImageBitmap> {
  const whole = await createImageBitmap(file, { imageOrientation: 'from-image' })
  const scale = largest / Math.max(whole.width, whole.height)
  if (scale >= 1) return whole
  const small = await createImageBitmap(whole, {
    resizeWidth: Math.round(whole.width * scale),
    resizeHeight: Math.round(whole.height * scale),
    resizeQuality: 'high',
  })
  whole.close()
  return small
}

/** The bounds of what is not transparent, in shares of the picture's sides. */
function boundsIn(picture: ImageBitmap): Rectangle {
  const { width, height } = picture
  const context = canvasFor(picture, { willReadFrequently: true })
  context.drawImage(picture, 0, 0)
  const seen = visibleBounds(context.getImageData(0, 0, width, height))
  return {
    x: seen.x / width,
    y: seen.y / height,
    width: seen.width / width,
    height: seen.height / height,
  }
}
