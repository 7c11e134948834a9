/** Converts lengths between the 750 wide design, the phone's screen and its physical pixels. */

import { phoneScreen } from '#toolkit/screen.ts'

/** A length of the design on this screen. */
export const px = (value: number) => (value * phoneScreen.value.width) / 750

/** The physical pixels of a length on this screen. */
export const pt2px = (value: number) => value * window.devicePixelRatio
