/*
 * Draws a bar of category names above a scrollable row of items and keeps the two in step. A new
 * selection sets the shown category and brings both the item and its category to the middle; a tap
 * on a category moves the row there but selects nothing. The selection belongs to the owner, which
 * hears of a tap through `onSelect`, while the highlighted category is local state. Scrolling the
 * row by hand leaves that highlight as it is.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react'
import styles from '#app/pages/video_editor/panel_parts/category_strip.module.css'
import { centreInRow, scrollSmoothly } from '#toolkit/smooth_scroll.ts'

interface StripCategory<Item> {
  readonly name: string
  readonly items: readonly Item[]
}

interface CategoryStripProps<Item> {
  readonly categories: readonly StripCategory<Item>[]
  readonly selected: Item | undefined
  readonly onSelect: (item: Item) => void
  /** Renders an item. */
  readonly children: (item: Item, isSelected: boolean) => ReactNode
  readonly keyOf: (item: Item) => string | number
  /** A class that may set the custom properties of the style sheet. */
  readonly className?: string | undefined
}

/**
 * A row of items in several categories, with a bar of the categories above it. The selected item is
 * scrolled to the middle; when the strip opens, without an animation.
 */
export function CategoryStrip<Item>({
  categories,
  selected,
  onSelect,
  children,
  keyOf,
  className = '',
}: CategoryStripProps<Item>) {
  const strip = useRef<HTMLDivElement>(null)
  const bar = useRef<HTMLDivElement>(null)
  const [shown, setShown] = useState(0)

  // Turns false in the first effect even if nothing is selected then, so a choice made later
  // scrolls smoothly.
  const isOpening = useRef(true)
  // Items are compared by identity. Without a match this is -1, and the effect leaves both rows
  // where they are.
  const place = categories.findIndex(({ items }) => items.some((item) => item === selected))
  useEffect(() => {
    const behavior = isOpening.current ? 'instant' : 'smooth'
    isOpening.current = false
    if (place < 0 || selected === undefined) return
    setShown(place)
    const item = strip.current?.querySelector('[aria-pressed="true"]')
    centreInRow(strip.current, item, behavior)
    centreInRow(bar.current, bar.current?.children[place], behavior)
  }, [place, selected])

  const showCategory = (index: number) => {
    setShown(index)
    centreInRow(bar.current, bar.current?.children[index], 'smooth')
    // Keeps the end of the previous category visible.
    const first = strip.current?.children[index]
    if (first instanceof HTMLElement) {
      // The first category goes to 0. One that begins at 400 px goes to 345, which leaves 55 px of
      // its predecessor in view.
      scrollSmoothly(strip.current, { left: index && first.offsetLeft - 55 })
    }
  }
  return (
    <div className={`${styles.all} ${className}`}>
      <div className={styles.bar} ref={bar}>
        {categories.map(({ name }, index) => (
          <button
            type="button"
            key={name}
            aria-current={index === shown}
            onClick={() => showCategory(index)}
          >
            {name}
          </button>
        ))}
      </div>
      <div className={styles.strip} ref={strip}>
        {categories.map(({ name, items }) => (
          <div key={name} className={styles.category}>
            {items.map((item) => (
              <button
                type="button"
                key={keyOf(item)}
                aria-pressed={item === selected}
                onClick={() => onSelect(item)}
              >
                {children(item, item === selected)}
              </button>
            ))}
          </div>
        ))}
      </div>
    </div>
  )
}
