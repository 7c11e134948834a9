/** Render targets: the canvas, and framebuffers whose textures later steps read. */

import type { Size } from '#proto/size.ts'

/**
 * The size is in pixels, and `drawOn` uses it as the viewport.
 */
export interface Surface extends Size {
  /** Null for the canvas. */
  readonly framebuffer: WebGLFramebuffer | null
}

export interface ReadableSurface extends Surface {
  readonly texture: WebGLTexture
}

/**
 * Leaves the new texture bound to `TEXTURE_2D`, so that callers can fill it with `texImage2D` at
 * once. It has no storage until then.
 */
export function makeTexture(gl: WebGL2RenderingContext): WebGLTexture {
  const texture = gl.createTexture()
  gl.bindTexture(gl.TEXTURE_2D, texture)
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE)
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE)
  // The default filter reads mipmaps. Without them the texture would be incomplete and sampled as
  // black.
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR)
  return texture
}

/** Surfaces by name, made when they are first needed and kept. */
export class Surfaces {
  private readonly known = new Map<string, ReadableSurface>()

  constructor(private readonly gl: WebGL2RenderingContext) {}

  get canvas(): Surface {
    const { width, height } = this.gl.canvas
    return { width, height, framebuffer: null }
  }

  /** As large as the canvas, or smaller by so many times. */
  get(name: string, smaller = 1): ReadableSurface {
    const { gl } = this
    // Rounded up, so that a small canvas does not give a side of zero: 3 pixels, 4 times smaller,
    // are 1.
    const width = Math.ceil(gl.canvas.width / smaller)
    const height = Math.ceil(gl.canvas.height / smaller)
    const known = this.known.get(name)
    // A resized canvas, or another `smaller` under the same name, replaces the surface and deletes
    // its texture. Callers should therefore ask again for each use and not keep the result.
    if (known?.width === width && known.height === height) return known
    if (known) {
      gl.deleteTexture(known.texture)
      gl.deleteFramebuffer(known.framebuffer)
    }
    const texture = makeTexture(gl)
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA8, width, height, 0, gl.RGBA, gl.UNSIGNED_BYTE, null)
    const framebuffer = gl.createFramebuffer()
    // The new framebuffer stays bound, so call `drawOn` for the target after the last `get`.
    gl.bindFramebuffer(gl.FRAMEBUFFER, framebuffer)
    gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, texture, 0)
    const surface = { width, height, texture, framebuffer }
    this.known.set(name, surface)
    return surface
  }
}

/**
 * The viewport belongs to the context and not to the framebuffer, so both are set together.
 */
export function drawOn(gl: WebGL2RenderingContext, { framebuffer, width, height }: Surface): void {
  gl.bindFramebuffer(gl.FRAMEBUFFER, framebuffer)
  gl.viewport(0, 0, width, height)
}
