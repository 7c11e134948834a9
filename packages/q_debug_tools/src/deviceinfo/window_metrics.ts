import { realNumberText } from '#packages/q_debug_tools/src/model/real_number_text.ts'
import { phoneScreen } from '#toolkit/screen.ts'

/** In pixels of the app, of which the phone's screen has `devicePixelRatio` each way. */
export interface WindowMetrics {
  readonly devicePixelRatio: number
  readonly textScaleFactor: number
  readonly topPadding: number
  readonly bottomPadding: number
}

/** What text is as large as without any wish of the phone's user. */
const standardFontSize = 16

export function windowMetrics(): WindowMetrics {
  const { insetTop, insetBottom } = phoneScreen.value
  const fontSize = Number.parseFloat(getComputedStyle(document.documentElement).fontSize)
  return {
    devicePixelRatio,
    textScaleFactor: fontSize / standardFontSize,
    topPadding: insetTop,
    bottomPadding: insetBottom,
  }
}

export function physicalSizeText(): string {
  const { width, height } = phoneScreen.value
  return `Size(${[width, height].map((side) => realNumberText(side * devicePixelRatio)).join(', ')})`
}
