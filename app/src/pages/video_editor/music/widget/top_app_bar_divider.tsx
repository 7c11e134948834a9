import { useLayoutEffect, useRef } from 'react'
import styles from '#app/pages/video_editor/music/widget/top_app_bar_divider.module.css'
import type { PageScroll } from '#toolkit/page_scroller.tsx'

/** The scroll position from which on the line is visible, in pixels. */
const kShownBeyond = 50

/** A line below the title, which appears when the page is scrolled. */
export function TopAppBarDivider({ scroll }: { readonly scroll: PageScroll }) {
  const line = useRef<HTMLHRElement>(null)
  useLayoutEffect(
    () =>
      scroll.onScroll(() => {
        if (line.current) line.current.hidden = scroll.offset() <= kShownBeyond
      }),
    [scroll],
  )
  return <hr ref={line} className={styles.line} hidden />
}
