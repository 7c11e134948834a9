/** Textures of pictures: RGBA, or YUV planes for video frames. */

import type { VideoSample } from 'mediabunny'
import { type StoredPicture, storedPicture } from '#host/engine/compositor/quad.ts'
import { makeTexture } from '#host/engine/compositor/webgl/surfaces.ts'
import { type YuvToRgb, yuvToRgb } from '#host/engine/compositor/yuv_to_rgb.ts'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { hasPlainPlanes, isHdr } from '#host/engine/media/decoded_frame.ts'
import type { Rectangle } from '#host/engine/media/slot_geometry.ts'

export interface PictureTexture {
  /** One with RGBA; or one with luma and two with chroma. */
  readonly planes: readonly WebGLTexture[]
  readonly conversion: YuvToRgb | null
  /** The size has square pixels. */
  readonly stored: StoredPicture
  /** The bounds of what is not transparent, in shares of its sides; null for the whole picture. */
  readonly visible: Rectangle | null
}

/** Uploads the frames of a video, one after the other. */
export class VideoTexture {
  private planes: WebGLTexture[] = []
  /** Double buffering: the GPU may still read the textures of the frame before. */
  private nextPlanes: WebGLTexture[] = []
  private bytes = new Uint8Array()
  private shown: VideoSample | null = null
  private texture: PictureTexture | null = null
  private canvas: OffscreenCanvasRenderingContext2D | null = null

  constructor(private readonly gl: WebGL2RenderingContext) {}

  /** The sample may be closed afterwards. */
  async show(sample: VideoSample): Promise<PictureTexture> {
    if (this.texture && sample === this.shown) return this.texture
    ;[this.planes, this.nextPlanes] = [this.nextPlanes, this.planes]
    this.texture = {
      // Uploading three YUV planes is four times faster than letting the browser convert a frame to RGB.
      ...(hasPlainPlanes(sample) ? await this.takePlanes(sample) : this.takeFrame(sample)),
      stored: storedPicture(sample),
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
    return { planes: this.planes.slice(0, 3), conversion: yuvToRgb(sample.colorSpace) }
  }

  private takeFrame(sample: VideoSample) {
    const { gl } = this
    const frame = sample.toVideoFrame()
    const picture = isHdr(sample) ? this.mapTones(frame) : frame
    gl.bindTexture(gl.TEXTURE_2D, this.plane(0))
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, picture)
    frame.close()
    return { planes: this.planes.slice(0, 1), conversion: null }
  }

  /** A 2D canvas brings HDR into the range of a screen; a texture would cut off what is bright. */
  private mapTones(frame: VideoFrame): OffscreenCanvas {
    const { displayWidth: width, displayHeight: height } = frame
    this.canvas ??= canvasFor({ width, height }, { alpha: false })
    this.canvas.drawImage(frame, 0, 0, width, height)
    return this.canvas.canvas
  }

  private plane(index: number): WebGLTexture {
    this.planes[index] ??= makeTexture(this.gl)
    return this.planes[index]
  }
}

const half = (length: number) => Math.ceil(length / 2)
