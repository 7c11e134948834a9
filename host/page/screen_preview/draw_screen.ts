/** Draws the app's screen as the user sees it, films and canvases included. */

import { snapdom } from '@zumer/snapdom'

/** `density` is how many pixels of the picture each pixel of the app has, each way. */
export function drawScreen(screen: HTMLElement, density: number): Promise<HTMLCanvasElement> {
  return snapdom.toCanvas(screen, { dpr: density, backgroundColor: '#fff' })
}

export async function encodeCanvas(
  canvas: HTMLCanvasElement,
  type: 'image/png' | 'image/jpeg',
): Promise<Uint8Array> {
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, 0.7))
  if (!blob) throw new Error('the screen cannot be encoded')
  return new Uint8Array(await blob.arrayBuffer())
}
