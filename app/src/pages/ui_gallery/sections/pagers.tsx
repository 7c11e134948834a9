/*
 * Shows SwipePager with 200 cards and again as a loop of five banners with dots. Each has its own
 * Pager, created once. The banners' Pager links both directions: its page notifier marks the
 * current dot, and a click on a dot calls goTo.
 */
import { useState } from 'react'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import styles from '#app/pages/ui_gallery/sections/pagers.module.css'
import { useNotifier } from '#toolkit/notifier.ts'
import { Pager } from '#toolkit/pager.ts'
import { SwipePager } from '#toolkit/swipe_pager.tsx'

const hues = [210, 340, 40, 160, 270]

/**
 * Takes a bare index, not props, because SwipePager gets it as a function. The five hues repeat
 * and the index shifts them: index 7 takes 40, adds 7 and shows hue 47 with the label 8. The 5
 * must match the length of `hues`.
 */
const Card = (index: number) => (
  <div
    className={styles.card}
    style={{ background: `hsl(${(hues[index % 5] ?? 0) + index} 70% 70%)` }}
  >
    {index + 1}
  </div>
)

export default function Pagers() {
  const [cards] = useState(() => new Pager(2))
  const [banners] = useState(() => new Pager())
  const banner = useNotifier(banners.page)
  return (
    <>
      <Example title="SwipePager: 200 cards, of which those beside the shown one exist" isWide>
        <div className={styles.cards}>
          <SwipePager pager={cards} count={200} pageWidth={290} neighbours={2}>
            {Card}
          </SwipePager>
        </div>
      </Example>
      <Example title="SwipePager in a loop" isWide>
        <div className={styles.banners}>
          <SwipePager pager={banners} count={hues.length} loop>
            {Card}
          </SwipePager>
        </div>
        <div className={styles.dots}>
          {hues.map((hue, index) => (
            <button
              key={hue}
              type="button"
              aria-label={`${index + 1}`}
              aria-current={index === banner}
              onClick={() => banners.goTo(index)}
            />
          ))}
        </div>
      </Example>
    </>
  )
}
