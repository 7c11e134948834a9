/** The size of the phone's screen, and its insets: the areas that belong to the phone itself. */

import { Notifier } from '#toolkit/notifier.ts'

/** In CSS pixels. */
export interface PhoneScreen {
  readonly width: number
  readonly height: number
  /** The height of the phone's status bar. */
  readonly insetTop: number
  readonly insetBottom: number
  /** How much of the lower end the keyboard covers. */
  readonly keyboard: number
}

/** Reading it measures nothing. */
export const phoneScreen = new Notifier<PhoneScreen>({
  width: 0,
  height: 0,
  insetTop: 0,
  insetBottom: 0,
  keyboard: 0,
})

/**
 * The screen as it is while the phone is held upright. What is sized by it, such as the letters in a
 * film, is the same on a phone that has been turned.
 */
export const upright = (screen: PhoneScreen): PhoneScreen => ({
  ...screen,
  width: Math.min(screen.width, screen.height),
  height: Math.max(screen.width, screen.height),
})

/** Called once, before the first view, with the element that is the phone's screen. */
export function watchScreen(element: HTMLElement): void {
  const update = () => {
    const now = measure(element)
    const before = phoneScreen.value
    const names = Object.keys(now) as (keyof PhoneScreen)[]
    if (names.some((name) => now[name] !== before[name])) phoneScreen.value = now
  }
  update()
  new ResizeObserver(update).observe(element)
  window.visualViewport?.addEventListener('resize', update)
  window.visualViewport?.addEventListener('scroll', update)
}

function measure(element: HTMLElement): PhoneScreen {
  const { width, height, bottom } = element.getBoundingClientRect()
  const style = getComputedStyle(element)
  const inset = (name: string) => Number.parseFloat(style.getPropertyValue(name)) || 0
  const seen = window.visualViewport
  // Pinch zoom makes the visual viewport smaller also without a keyboard. Without either, what lies
  // below it can be scrolled to, as on a desk in a low window.
  const isCovered = seen && seen.height < document.documentElement.clientHeight - 1
  const hasKeyboard = isCovered && seen.scale < 1.01
  return {
    width,
    height,
    insetTop: inset('--inset-top'),
    insetBottom: inset('--inset-bottom'),
    keyboard: hasKeyboard ? Math.max(0, Math.round(bottom - seen.offsetTop - seen.height)) : 0,
  }
}
