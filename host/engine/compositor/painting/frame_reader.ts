/**
 * Takes out what was painted. Where no graphics processor helps, a canvas is slow to be shown and to
 * become a frame; its pixels are there at once.
 */
export class FrameReader {
  /** Kept from one frame to the next: new memory for each would take longer than the reading. */
  private upwards = new Uint8Array()
  private picture = new ImageData(1, 1)

  constructor(private readonly gl: WebGL2RenderingContext) {}

  /** Reads the canvas, which must have been painted in the same task; valid until the next call. */
  read(): ImageData {
    const { gl } = this
    const { width, height } = gl.canvas
    const row = width * 4
    if (this.picture.width !== width || this.picture.height !== height) {
      this.picture = new ImageData(width, height)
      this.upwards = new Uint8Array(row * height)
    }
    gl.bindFramebuffer(gl.FRAMEBUFFER, null)
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, this.upwards)
    for (let y = 0; y < height; y++) {
      this.picture.data.set(this.upwards.subarray(y * row, (y + 1) * row), (height - 1 - y) * row)
    }
    return this.picture
  }
}
