/**
 * Canvases that the host's media engine draws for the app. The engine owns the canvas; the app
 * knows it by a number and only shows it.
 */

const canvases = new Map<number, HTMLCanvasElement>()
let lastId = 0

export function addTexture(canvas: HTMLCanvasElement): number {
  lastId += 1
  canvases.set(lastId, canvas)
  return lastId
}

/** Takes the picture away, also from the view that shows it. */
export function removeTexture(id: number): void {
  canvases.get(id)?.remove()
  canvases.delete(id)
}

export const textureCanvas = (id: number): HTMLCanvasElement | undefined => canvases.get(id)
