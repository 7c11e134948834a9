/**
 * Colour filters: 3D lookup tables (LUTs), stored as pictures. The cube is cut into square slices,
 * one for each shade of blue, which lie in rows: 64 slices in an image of 512 × 512 pixels, 16 in one
 * of 64 × 64, 32 in one row of 1024 × 32. Within a slice red grows to the right and green downwards.
 */

import { canvasFor } from '#host/engine/media/canvas.ts'
import { files } from '#platform/files.ts'

/** Values of an 8-bit channel. */
const shades = 256

export class FilterLut {
  private uploaded: WebGLTexture | null = null

  /** `colours`: the new ones, four bytes each; red changes fastest, then green, then blue. */
  constructor(
    private readonly gl: WebGL2RenderingContext,
    readonly colours: Uint8Array,
    /** The resolution along each axis of the cube. */
    readonly side: number,
  ) {}

  /**
   * A texture array with a layer for each shade of blue, interpolated ahead: trilinear filtering would
   * double the time in software rendering.
   */
  get texture(): WebGLTexture {
    this.uploaded ??= upload(this.gl, layersOf(this.colours, this.side), this.side)
    return this.uploaded
  }

  close(): void {
    this.gl.deleteTexture(this.uploaded)
  }
}

export async function loadFilterLut(gl: WebGL2RenderingContext, path: string): Promise<FilterLut> {
  const file = new Blob([new Uint8Array(await files.read(path))])
  const picture = await createImageBitmap(file, { colorSpaceConversion: 'none' })
  const { width, height } = picture
  const context = canvasFor(picture, { willReadFrequently: true })
  context.drawImage(picture, 0, 0)
  picture.close()
  const side = Math.round(Math.cbrt(width * height))
  if (side ** 3 !== width * height || width % side > 0) {
    throw new Error(`${path} holds no cube of colours`)
  }
  return new FilterLut(gl, cubeOf(context.getImageData(0, 0, width, height), side), side)
}

function upload(gl: WebGL2RenderingContext, layers: Uint8Array, side: number): WebGLTexture {
  const texture = gl.createTexture()
  gl.bindTexture(gl.TEXTURE_2D_ARRAY, texture)
  for (const wrap of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T]) {
    gl.texParameteri(gl.TEXTURE_2D_ARRAY, wrap, gl.CLAMP_TO_EDGE)
  }
  gl.texParameteri(gl.TEXTURE_2D_ARRAY, gl.TEXTURE_MIN_FILTER, gl.LINEAR)
  const format = [gl.RGBA8, side, side, shades, 0, gl.RGBA, gl.UNSIGNED_BYTE] as const
  gl.texImage3D(gl.TEXTURE_2D_ARRAY, 0, ...format, layers)
  return texture
}

function cubeOf({ data, width }: ImageData, side: number): Uint8Array {
  const cube = new Uint8Array(side ** 3 * 4)
  const columns = width / side
  for (let blue = 0; blue < side; blue++) {
    for (let green = 0; green < side; green++) {
      const row = Math.floor(blue / columns) * side + green
      const start = (row * width + (blue % columns) * side) * 4
      cube.set(data.subarray(start, start + side * 4), (blue * side + green) * side * 4)
    }
  }
  return cube
}

/** Interpolates the slices of a cube to one for each shade of blue. */
function layersOf(cube: Uint8Array, side: number): Uint8Array {
  const length = side * side * 4
  const layers = new Uint8ClampedArray(length * shades)
  for (let shade = 0; shade < shades; shade++) {
    const blue = (shade / (shades - 1)) * (side - 1)
    const below = Math.floor(blue) * length
    const above = Math.ceil(blue) * length
    const share = blue % 1
    for (let at = 0; at < length; at++) {
      const colour = cube[below + at] as number
      layers[shade * length + at] = colour + ((cube[above + at] as number) - colour) * share
    }
  }
  return new Uint8Array(layers.buffer)
}
