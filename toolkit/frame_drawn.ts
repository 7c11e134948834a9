/**
 * Resolves when the next frame has been drawn, with the time of that moment. The callback of a frame
 * runs before it is drawn, that of the one behind it afterwards.
 */
export const frameDrawn = () =>
  new Promise<number>((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))
