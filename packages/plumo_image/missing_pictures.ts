/** The pictures on the screen that could not be loaded, for a better moment. */

/** One transparent pixel, in place of the browser's sign for what is missing. */
const nothing = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

const addresses = new Map<HTMLImageElement, string>()

export function showMissing(image: HTMLImageElement): void {
  addresses.set(image, image.src)
  image.src = nothing
}

export function forgetMissing(image: HTMLImageElement): void {
  addresses.delete(image)
}

/** Tries them again: the network is back, or the user has asked for the page again. */
export function loadMissingPictures(): void {
  const missing = [...addresses]
  addresses.clear()
  for (const [image, address] of missing) {
    // Another picture may have taken its place.
    if (image.src === nothing) image.src = address
  }
}
