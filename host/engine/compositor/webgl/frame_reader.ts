/**
 * Reads frames back from WebGL. In software rendering, presenting a canvas or making a `VideoFrame` of
 * it is slow, and reading its pixels is not.
 */

import type { Surface } from '#host/engine/compositor/webgl/surfaces.ts'

export class FrameReader {
  /** Reused buffers: allocating new ones takes longer than the reading. */
  private bottomUp = new Uint8Array()
  private picture = new ImageData(1, 1)
  /** A pool of pixel buffer objects for asynchronous readback. */
  private readonly buffers: WebGLBuffer[] = []

  constructor(private readonly gl: WebGL2RenderingContext) {}

  /** Reads the canvas synchronously, in the task that has painted it; valid until the next call. */
  read(): ImageData {
    const { gl } = this
    const { width, height } = gl.canvas
    this.makeRoom(width, height)
    gl.bindFramebuffer(gl.FRAMEBUFFER, null)
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, this.bottomUp)
    return this.upright()
  }

  /** Asynchronous readback: meanwhile the next frame can be painted on the same surface. */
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
    gl.getBufferSubData(gl.PIXEL_PACK_BUFFER, 0, this.bottomUp)
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null)
    this.buffers.push(buffer)
    const size = { codedWidth: width, codedHeight: height }
    return new VideoFrame(this.upright().data, { format: 'RGBX', ...size, timestamp: 0 })
  }

  /** Waits until the GPU has executed all commands before the fence. */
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
    this.bottomUp = new Uint8Array(width * height * 4)
  }

  /** Flips the rows: WebGL's first one is the lowest. */
  private upright(): ImageData {
    const { width, height, data } = this.picture
    const row = width * 4
    for (let y = 0; y < height; y++) {
      data.set(this.bottomUp.subarray(y * row, (y + 1) * row), (height - 1 - y) * row)
    }
    return this.picture
  }
}
