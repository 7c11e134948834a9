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
  /** The height of a keyboard that covers nothing, since it has made the screen lower instead. */
  readonly keyboardBelow: number
}

/** Reading it measures nothing. */
export const phoneScreen = new Notifier<PhoneScreen>({
  width: 0,
  height: 0,
  insetTop: 0,
  insetBottom: 0,
  keyboard: 0,
  keyboardBelow: 0,
})

/** The screen as it is when the keyboard has closed. */
export const withoutKeyboard = (screen: PhoneScreen): PhoneScreen => ({
  ...screen,
  height: screen.height + screen.keyboardBelow,
  keyboard: 0,
  keyboardBelow: 0,
})

/**
 * The screen as it is while the phone is held upright, without a keyboard. What is sized by it,
 * such as the letters in a film, stays the same when the phone is turned.
 */
export function upright(screen: PhoneScreen): PhoneScreen {
  const whole = withoutKeyboard(screen)
  const { width, height } = whole
  return { ...whole, width: Math.min(width, height), height: Math.max(width, height) }
}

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
    keyboardBelow: keyboardBelow(width, height),
  }
}

/** In pixels. What takes less of the window, such as a bar of the browser, is no keyboard. */
const lowestKeyboard = 100

/** The height without a keyboard. */
let wholeHeight = 0

/**
 * While somebody writes, only a keyboard makes the screen lower, at once or in small steps. It stays
 * until it has closed.
 */
function keyboardBelow(width: number, height: number): number {
  const before = phoneScreen.value
  if (before.keyboardBelow === 0 && !opensKeyboard(document.activeElement)) wholeHeight = height
  // On a phone that has been turned, the former width is the height.
  else if (width !== before.width) wholeHeight = before.width
  wholeHeight = Math.max(wholeHeight, height)
  return wholeHeight - height < lowestKeyboard ? 0 : wholeHeight - height
}

/** On a desk nothing does. Web pages have text fields of their own. */
const opensKeyboard = (focused: Element | null) =>
  !matchMedia('(pointer: fine)').matches && focused?.matches('input, textarea, iframe')
