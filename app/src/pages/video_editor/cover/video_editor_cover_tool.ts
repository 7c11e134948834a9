/** The sizes of covers on the screen. */

import type { Size } from '#proto/size.ts'
import { type PhoneScreen, phoneScreen, upright, withoutKeyboard } from '#toolkit/screen.ts'

/** The height of the part below the preview, on the cover's pages. */
export const menuHeight = ({ insetBottom }: PhoneScreen) => 267 + insetBottom

/** The height of the part above that. */
export const displayHeight = (screen: PhoneScreen) =>
  withoutKeyboard(screen).height - screen.insetTop - menuHeight(screen)

/** The size of a video on the cover's pages. */
export function videoDisplaySize({ width, height }: Size, shown = phoneScreen.value): Size {
  const screen = upright(shown)
  const room = displayHeight(screen)
  if (width < height) return { width: (room * 9) / 16, height: room }
  return { width: screen.width, height: (screen.width * 9) / 16 }
}
