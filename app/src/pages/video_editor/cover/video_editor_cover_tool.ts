/** The sizes of covers on the screen. */

import type { Size } from '#proto/size.ts'
import { type PhoneScreen, phoneScreen, upright } from '#toolkit/screen.ts'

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
