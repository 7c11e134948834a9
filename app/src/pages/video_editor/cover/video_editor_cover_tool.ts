/** The sizes of covers and of their titles on the screen. */

import { phoneScreen } from '#toolkit/screen.ts'

export interface Size {
  readonly width: number
  readonly height: number
}

/** The size for a text of at least so many characters; the longest first. */
const fontSizes = [
  [8, 19],
  [6, 20],
  [5, 24],
  [4, 27],
  [3, 34],
  [2, 40],
  [1, 51],
  [0, 20],
] as const

/** The shorter a title, the larger it is. Only long ones have the size that their style asks for. */
export function fontSize(text: string, styleSize: number): number {
  if (text.length >= 92) return styleSize
  return fontSizes.find(([length]) => text.length >= length)?.[1] ?? styleSize
}

/** Of the part of the cover's pages below the preview. */
export const menuHeight = () => 267 + phoneScreen.value.insetBottom

/** Of the part above it. */
export const displayHeight = () =>
  phoneScreen.value.height - phoneScreen.value.insetTop - menuHeight()

/** How large the cover's pages show a video. */
export function videoDisplaySize({ width, height }: Size): Size {
  if (width < height) return { width: (displayHeight() * 9) / 16, height: displayHeight() }
  const screenWidth = phoneScreen.value.width
  return { width: screenWidth, height: (screenWidth * 9) / 16 }
}
