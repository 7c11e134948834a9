/** The sizes of covers and of their titles on the screen. */

import type { Size } from '#proto/size.ts'
import { type PhoneScreen, phoneScreen, upright } from '#toolkit/screen.ts'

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
export const menuHeight = ({ insetBottom }: PhoneScreen) => 267 + insetBottom

/** Of the part above it. */
export const displayHeight = (screen: PhoneScreen) =>
  screen.height - screen.insetTop - menuHeight(screen)

/** How large the cover's pages show a video. */
export function videoDisplaySize({ width, height }: Size, shown = phoneScreen.value): Size {
  const screen = upright(shown)
  const room = displayHeight(screen)
  if (width < height) return { width: (room * 9) / 16, height: room }
  return { width: screen.width, height: (screen.width * 9) / 16 }
}
