/**
 * The bar above the Mine tab: feedback, settings and, once the header has scrolled away, the user.
 */

import { useLayoutEffect, useRef } from 'react'
import styles from '#app/pages/mine/mine_top_bar.module.css'
import { openOwnPage } from '#app/pages/mine/open_own_page.ts'
import { UserPortrait, useUserName } from '#app/pages/mine/user_portrait.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import type { PageScroll } from '#toolkit/page_scroller.tsx'
import { phoneScreen } from '#toolkit/screen.ts'

/**
 * Scrolling changes the band and the user button directly on their elements, not through state, so
 * the bar is not drawn anew with every scroll step.
 */
export function MineTopBar({ scroll }: { scroll: PageScroll }) {
  const name = useUserName()
  const band = useRef<HTMLDivElement>(null)
  const user = useRef<HTMLButtonElement>(null)
  // Subscribes before the first paint. What onScroll returns becomes the cleanup, which runs when
  // the bar goes or gets another scroll.
  useLayoutEffect(
    () =>
      scroll.onScroll(({ headerOffset }) => {
        if (!band.current || !user.current) return
        // Invisible up to an offset of 70, opaque from 102, and linear in between: 86 gives 0.5.
        band.current.style.opacity = `${Math.min(1, Math.max(0, (headerOffset - 70) / 32))}`
        // Until the header has moved far enough the button takes neither taps nor focus. With an
        // inset of 40 it wakes above 115. The inset is read at each scroll step, so a changed one
        // counts from the next step on.
        user.current.inert = headerOffset <= 75 + phoneScreen.value.insetTop
      }),
    [scroll],
  )
  return (
    <>
      <div ref={band} className={styles.band} />
      {/* Inert from the first frame, until the page has been scrolled. */}
      <button ref={user} inert type="button" className={styles.user} onClick={() => scroll.toTop()}>
        <span className={styles.portrait}>
          <UserPortrait />
        </span>
        <span>{name}</span>
      </button>
      <div className={styles.links}>
        <button type="button" aria-label="意见反馈" onClick={() => openOwnPage('feedback')}>
          <img src={imgNoX('ic_feedback@3x')} alt="" width={32} height={32} />
        </button>
        <button type="button" aria-label="设置" onClick={() => openOwnPage('setting')}>
          <img src={imgNoX('ic_setting')} alt="" width={32} height={32} />
        </button>
      </div>
    </>
  )
}
