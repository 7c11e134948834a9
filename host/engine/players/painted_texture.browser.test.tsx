/*
 * Checks that the promise of `show` with `untilSeen` resolves no earlier than the page can read
 * the new picture from the canvas.
 */
import { expect, test } from 'vitest'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { PaintedTexture } from '#host/engine/players/painted_texture.ts'

test('a picture that is said to be seen is there', async () => {
  const texture = new PaintedTexture()
  document.body.append(texture.canvas)
  const size = { width: 4, height: 4 }
  // Each turn has its own red, from 0 to 232, so a picture left from before fails.
  for (let turn = 0; turn < 30; turn++) {
    const colour = [turn * 8, 0, 255, 255]
    const drawn = canvasFor(size)
    drawn.fillStyle = `rgb(${turn * 8} 0 255)`
    drawn.fillRect(0, 0, 4, 4)
    await texture.show(new VideoFrame(drawn.canvas, { timestamp: turn }), true)
    const seen = canvasFor(size)
    seen.drawImage(texture.canvas, 0, 0)
    expect([...seen.getImageData(1, 1, 1, 1).data]).toEqual(colour)
  }
  texture.remove()
})
