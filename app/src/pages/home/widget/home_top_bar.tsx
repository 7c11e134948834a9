/** A bar that fades in when the home tab is scrolled down; a tap scrolls back to the top. */

import { useLayoutEffect, useRef } from 'react'
import styles from '#app/pages/home/widget/home_top_bar.module.css'
import { scrollSmoothly } from '#toolkit/smooth_scroll.ts'

export function HomeTopBar({ scroller }: { scroller: HTMLElement }) {
  const bar = useRef<HTMLButtonElement>(null)
  useLayoutEffect(() => {
    const onScroll = () => {
      const opacity = Math.min(1, Math.max(0, (scroller.scrollTop - 100) / 50))
      if (!bar.current) return
      bar.current.style.opacity = `${opacity}`
      // While the bar is invisible, taps go to the banner below it.
      bar.current.inert = opacity === 0
    }
    onScroll()
    scroller.addEventListener('scroll', onScroll, { passive: true })
    return () => scroller.removeEventListener('scroll', onScroll)
  }, [scroller])
  return (
    <button
      ref={bar}
      type="button"
      aria-label="回到顶部"
      className={styles.bar}
      onClick={() => scrollSmoothly(scroller, { top: 0 })}
    >
      <img src="assets/images/Nav_icon_img.png" alt="" width={36} height={36} />
    </button>
  )
}
