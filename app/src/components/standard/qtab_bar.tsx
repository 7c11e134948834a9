/** A row of tabs, with a mark below the one that is shown. */

import { type KeyboardEvent, useEffectEvent, useLayoutEffect, useRef } from 'react'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import styles from '#app/components/standard/qtab_bar.module.css'
import type { Notifier } from '#toolkit/notifier.ts'

interface QTabBarProps {
  titles: readonly string[]
  index: number
  onTap: (index: number) => void
  /**
   * The scroll position of the pages, which the mark follows: 1.5 is half way from the second tab
   * to the third.
   */
  position?: Notifier<number>
  /**
   * Whether tabs are as wide as their titles. Otherwise they share the width of the bar, and wrap
   * their titles if text is large.
   */
  isScrollable?: boolean
  colorStyle?: PMWidgetColorStyle
  showBottomLine?: boolean
  /** The size of the mark. If both are equal, it is a dot. */
  indicatorWidth?: number
  indicatorHeight?: number
  /** A class for the bar. It may also set the custom properties of the bar's styles. */
  className?: string | undefined
}

export function QTabBar({
  titles,
  index,
  onTap,
  position,
  isScrollable = false,
  colorStyle = 'White',
  showBottomLine = false,
  indicatorWidth = 28,
  indicatorHeight = 3,
  className = '',
}: QTabBarProps) {
  const bar = useRef<HTMLDivElement>(null)
  const middles = useRef<readonly number[]>([])
  const marked = useRef<number>(null)
  const mark = useEffectEvent((hasNewLayout = false) => {
    if (!bar.current) return
    const at = Math.max(0, Math.min(position?.value ?? index, titles.length - 1))
    // Comes first: once the browser has computed a style, its changes are animated.
    for (const [tab, title] of tabsOf(bar.current).entries())
      title.toggleAttribute('data-marked', tab === Math.round(at))
    if (hasNewLayout) middles.current = middlesOf(bar.current)
    // Between two tabs the mark follows the finger, and in a new layout it is in place at once.
    const isAnimated = Number.isInteger(at) && marked.current !== null && marked.current !== at
    marked.current = at
    moveMark(bar.current, placeOf(middles.current, at), isAnimated)
  })
  const measure = useEffectEvent(() => mark(true))
  useLayoutEffect(() => measure())
  useLayoutEffect(() => {
    // Hidden tabs have no sizes.
    const resized = new ResizeObserver(() => measure())
    if (bar.current) resized.observe(bar.current)
    const ignorePosition = position?.listen(() => mark())
    return () => {
      resized.disconnect()
      ignorePosition?.()
    }
  }, [position])

  useLayoutEffect(() => {
    if (!bar.current) return
    bar.current.scrollLeft = (middles.current[index] ?? 0) - bar.current.clientWidth / 2
  }, [index])

  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    const keys = new Map([
      ['ArrowLeft', index - 1],
      ['ArrowRight', index + 1],
      ['Home', 0],
      ['End', titles.length - 1],
    ])
    const tab = tabsOf(event.currentTarget)[keys.get(event.key) ?? -1]
    if (!tab) return
    event.preventDefault()
    tab.focus({ preventScroll: true })
    tab.click()
  }

  return (
    <div
      ref={bar}
      className={`${styles.bar} ${className}`}
      data-color-style={colorStyle}
      data-line={showBottomLine || undefined}
      data-scrollable={isScrollable || undefined}
      role="tablist"
      onKeyDown={onKeyDown}
    >
      {titles.map((title, tab) => (
        <button
          // biome-ignore lint/suspicious/noArrayIndexKey: tabs never change their order
          key={tab}
          type="button"
          role="tab"
          aria-selected={tab === index}
          tabIndex={tab === index ? 0 : -1}
          onClick={() => onTap(tab)}
        >
          {title}
        </button>
      ))}
      <span
        className={styles.indicator}
        style={{
          width: indicatorWidth,
          height: indicatorHeight,
          marginLeft: -indicatorWidth / 2,
          borderRadius: indicatorHeight / 2,
        }}
      />
    </div>
  )
}

const tabsOf = (bar: HTMLElement) => [...bar.querySelectorAll<HTMLElement>('[role="tab"]')]

/** The centre of each tab in the bar's scroll content. */
function middlesOf(bar: HTMLElement) {
  const start = bar.getBoundingClientRect().left - bar.scrollLeft
  return tabsOf(bar).map((tab) => {
    const { left, width } = tab.getBoundingClientRect()
    return left + width / 2 - start
  })
}

function placeOf(middles: readonly number[], position: number) {
  const from = middles[Math.floor(position)] ?? 0
  const to = middles[Math.ceil(position)] ?? 0
  return from + (to - from) * (position % 1)
}

function moveMark(bar: HTMLElement, place: number, isAnimated: boolean) {
  const indicator = bar.lastElementChild as HTMLElement
  const translate = `${place}px`
  // The mark may still be on its way there.
  if (indicator.style.translate === translate) return
  indicator.toggleAttribute('data-guided', !isAnimated)
  indicator.style.translate = translate
}
