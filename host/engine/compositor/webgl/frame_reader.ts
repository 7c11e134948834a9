/**
 * Takes out what was painted. Where no graphics processor helps, a canvas is slow to be shown and to
 * become a frame; its pixels are there at once.
 */

import type { Surface } from '#host/engine/compositor/webgl/surfaces.ts'

export class FrameReader {
  /** Kept from one frame to the next: new memory for each would take longer than the reading. */
  private upwards = new Uint8Array()
  private picture = new ImageData(1, 1)
  /** Memory of the painter that waits for frames. */
  private readonly buffers: WebGLBuffer[] = []

  constructor(private readonly gl: WebGL2RenderingContext) {}

  /** Reads the canvas, which must have been painted in the same task; valid until the next call. */
  read(): ImageData {
    const { gl } = this
    const { width, height } = gl.canvas
    this.makeRoom(width, height)
    gl.bindFramebuffer(gl.FRAMEBUFFER, null)
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, this.upwards)
    return this.upright()
  }

  /** Takes the frame out while the next one is painted on the same surface. */
  async readLater({ framebuffer, width, height }: Surface): Promise<VideoFrame> {
    const { gl } = this
    const buffer = this.buffers.pop() ?? gl.createBuffer()
    gl.bindFramebuffer(gl.FRAMEBUFFER, framebuffer)
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer)
    gl.bufferData(gl.PIXEL_PACK_BUFFER, width * height * 4, gl.DYNAMIC_COPY)
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, 0)
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null)
    await this.reaches(gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0))
    this.makeRoom(width, height)
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer)
    gl.getBufferSubData(gl.PIXEL_PACK_BUFFER, 0, this.upwards)
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null)
    this.buffers.push(buffer)
    const size = { codedWidth: width, codedHeight: height }
    return new VideoFrame(this.upright().data, { format: 'RGBX', ...size, timestamp: 0 })
  }

  /** Waits until all is done that was asked for before the fence. */
  private async reaches(fence: WebGLSync | null): Promise<void> {
    const { gl } = this
    gl.flush()
    while (fence && gl.clientWaitSync(fence, 0, 0) === gl.TIMEOUT_EXPIRED) {
      await new Promise((resolve) => setTimeout(resolve, 1))
    }
    gl.deleteSync(fence)
  }

  private makeRoom(width: number, height: number): void {
    if (this.picture.width === width && this.picture.height === height) return
    this.picture = new ImageData(width, height)
    this.upwards = new Uint8Array(width * height * 4)
  }

  /** The painter's first row is the lowest. */
  private upright(): ImageData {
    const { width, height, data } = this.picture
    const row = width * 4
    for (let y = 0; y < height; y++) {
      data.set(this.upwards.subarray(y * row, (y + 1) * row), (height - 1 - y) * row)
    }
    return this.picture
  }
}
