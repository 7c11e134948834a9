/** Keeps the pictures on the screen that could not be loaded, to try them again later. */

/** One transparent pixel, in place of the browser's icon for a broken image. */
export const nothing = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

/** The missing pictures, each with the function that loads it again. */
const missing = new Map<HTMLImageElement, () => void>()

export function showMissing(image: HTMLImageElement, load = fromAddress(image)): void {
  missing.set(image, load)
  image.src = nothing
}

function fromAddress(image: HTMLImageElement) {
  const { src } = image
  return () => {
    image.src = src
  }
}

export function forgetMissing(image: HTMLImageElement): void {
  missing.delete(image)
}

/** Tries them again: the network is back, or the user has asked for the page again. */
export function loadMissingPictures(): void {
  const waiting = [...missing]
  missing.clear()
  for (const [image, load] of waiting) {
    // Another picture may have taken its place.
    if (image.src === nothing) load()
  }
}
