import type { PhoneScreen } from '#toolkit/screen.ts'

export interface Place {
  readonly x: number
  readonly y: number
}

/** Keeps a view that testers can drag on the screen, also after the phone has been rotated. */
export const withinScreen = (
  { x, y }: Place,
  size: { readonly width: number; readonly height: number },
  screen: PhoneScreen,
): Place => ({
  x: Math.max(1, Math.min(x, screen.width - size.width)),
  y: Math.max(1, Math.min(y, screen.height - size.height)),
})
