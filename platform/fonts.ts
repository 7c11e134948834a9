/**
 * The font files that the app has loaded. Browsers do not give a font away again, and a host that
 * draws the app's screen needs it.
 */

export interface FontFile {
  readonly path: string
  readonly weight: number
}

/** By family. */
export const fontFiles = new Map<string, FontFile>()
