import { type RefObject, useLayoutEffect, useRef } from 'react'
import styles from '#app/pages/video_editor/music/widget/classify_title_bar.module.css'
import { MusicTitleBar } from '#app/pages/video_editor/music/widget/music_title_bar.tsx'
import { scrollSmoothly } from '#toolkit/smooth_scroll.ts'

interface ClassifyTitleBarProps {
  readonly scroller: RefObject<HTMLElement | null>
  readonly title: string
  readonly onClose: () => void
}

/** The scroll position at which the bar begins to fade in, and the distance over which it does. */
const kBegin = 100
const kWay = 50

/** A bar that fades in when the header scrolls away. A tap on it scrolls back to the top. */
export function ClassifyTitleBar({ scroller, title, onClose }: ClassifyTitleBarProps) {
  const bar = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const { current: element } = scroller
    if (!element) return
    const onScroll = () => {
      const opacity = Math.min(1, Math.max(0, (element.scrollTop - kBegin) / kWay))
      if (!bar.current) return
      bar.current.style.opacity = String(opacity)
      bar.current.inert = opacity === 0
    }
    onScroll()
    element.addEventListener('scroll', onScroll, { passive: true })
    return () => element.removeEventListener('scroll', onScroll)
  }, [scroller])
  return (
    <div ref={bar} className={styles.bar}>
      <MusicTitleBar title={title} onClose={onClose}>
        <button
          type="button"
          aria-label="回到顶部"
          className={styles.top}
          onClick={() => scrollSmoothly(scroller.current, { top: 0 })}
        />
      </MusicTitleBar>
    </div>
  )
}
