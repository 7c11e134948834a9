import { useLayoutEffect, useRef } from 'react'
import styles from '#app/pages/video_editor/music/widget/top_app_bar_divider.module.css'
import type { PageScroll } from '#toolkit/page_scroller.tsx'

/** Pixels. */
const kShownBeyond = 50

/** The line below the title, once the page has been scrolled. */
export function TopAppBarDivider({ scroll }: { readonly scroll: PageScroll }) {
  const line = useRef<HTMLHRElement>(null)
  useLayoutEffect(
    () =>
      scroll.follow(() => {
        if (line.current) line.current.hidden = scroll.offset() <= kShownBeyond
      }),
    [scroll],
  )
  return <hr ref={line} className={styles.line} hidden />
}
