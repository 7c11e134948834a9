/** Pictures of files where the painter can read them. */

import type { VideoSample } from 'mediabunny'
import { makeTexture } from '#host/engine/compositor/webgl/surfaces.ts'
import { type Conversion, conversionFrom } from '#host/engine/compositor/yuv_to_rgb.ts'
import type { Size } from '#host/engine/media/canvas.ts'
import type { Rectangle } from '#host/engine/transcode/slot_crop.ts'

export interface PictureTexture {
  /** One of red, green and blue; or brightness and two colour differences. */
  readonly planes: readonly WebGLTexture[]
  readonly conversion: Conversion | null
  /** As it is stored, with square pixels. */
  readonly size: Size
  /** Degrees clockwise by which it is turned when it is shown. */
  readonly turn: number
  /** Outside of this part, in shares of its sides, the picture is transparent; null for none. */
  readonly visible: Rectangle | null
}

/** The changing picture of a film. */
export class FilmTexture {
  private planes: WebGLTexture[] = []
  /** Takes the next picture: new memory would be needed while the painter still reads this one. */
  private nextPlanes: WebGLTexture[] = []
  private bytes = new Uint8Array()
  private shown: VideoSample | null = null
  private texture: PictureTexture | null = null

  constructor(private readonly gl: WebGL2RenderingContext) {}

  /** The sample may be closed afterwards. */
  async show(sample: VideoSample): Promise<PictureTexture> {
    if (this.texture && sample === this.shown) return this.texture
    ;[this.planes, this.nextPlanes] = [this.nextPlanes, this.planes]
    this.texture = {
      // Three small planes reach the painter four times faster than a whole frame does.
      ...(sample.format === 'I420' ? await this.takePlanes(sample) : this.takeFrame(sample)),
      size: { width: sample.squarePixelWidth, height: sample.squarePixelHeight },
      turn: sample.rotation,
      visible: null,
    }
    this.shown = sample
    return this.texture
  }

  close(): void {
    for (const plane of [...this.planes, ...this.nextPlanes]) this.gl.deleteTexture(plane)
  }

  private async takePlanes(sample: VideoSample) {
    const { gl } = this
    const length = sample.allocationSize()
    if (this.bytes.length < length) this.bytes = new Uint8Array(length)
    const layout = await sample.copyTo(this.bytes)
    const { width, height } = sample.visibleRect
    gl.pixelStorei(gl.UNPACK_ALIGNMENT, 1)
    for (const [index, { offset, stride }] of layout.entries()) {
      const [across, down] = index === 0 ? [width, height] : [half(width), half(height)]
      gl.bindTexture(gl.TEXTURE_2D, this.plane(index))
      gl.pixelStorei(gl.UNPACK_ROW_LENGTH, stride)
      gl.texImage2D(
        ...([gl.TEXTURE_2D, 0, gl.R8, across, down, 0, gl.RED, gl.UNSIGNED_BYTE] as const),
        this.bytes,
        offset,
      )
    }
    gl.pixelStorei(gl.UNPACK_ROW_LENGTH, 0)
    return { planes: this.planes.slice(0, 3), conversion: conversionFrom(sample.colorSpace) }
  }

  private takeFrame(sample: VideoSample) {
    const { gl } = this
    const frame = sample.toVideoFrame()
    gl.bindTexture(gl.TEXTURE_2D, this.plane(0))
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, frame)
    frame.close()
    return { planes: this.planes.slice(0, 1), conversion: null }
  }

  private plane(index: number): WebGLTexture {
    this.planes[index] ??= makeTexture(this.gl)
    return this.planes[index]
  }
}

const half = (length: number) => Math.ceil(length / 2)
