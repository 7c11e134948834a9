/**
 * The header of the Mine tab: the user's profile, and a card that opens the choice of industries.
 */

import { useLayoutEffect, useRef } from 'react'
import { openOwnPage } from '#app/pages/mine/open_own_page.ts'
import { UserPortrait, useUserName } from '#app/pages/mine/user_portrait.tsx'
import styles from '#app/pages/mine/user_profile.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import type { PageScroll } from '#toolkit/page_scroller.tsx'

export function UserProfile({ scroll }: { scroll: PageScroll }) {
  const name = useUserName()
  const arrow = useRef<HTMLImageElement>(null)
  // Scrolling writes straight to the image's style, so the header is not rendered again for each
  // step. The result of `onScroll` is returned to React as the cleanup, which ends the
  // subscription when `scroll` changes or the header goes away. The braces of a block body without
  // a return would lose it.
  useLayoutEffect(
    () =>
      scroll.onScroll(({ headerOffset }) => {
        // Fades the arrow out over the first 32 units of the offset: 8 gives 0.75, 16 gives 0.5,
        // and 32 or more gives 0. A negative offset gives more than 1, which CSS treats as 1.
        if (arrow.current) arrow.current.style.opacity = `${Math.max(0, 1 - headerOffset / 32)}`
      }),
    [scroll],
  )
  return (
    <>
      <button
        type="button"
        className={styles.profile}
        onClick={() => openOwnPage('accountSetting')}
      >
        <span className={styles.portrait}>
          <UserPortrait />
        </span>
        <span className={styles.name}>{name}</span>
        <img
          ref={arrow}
          src={imgNoX('me_icon_next_gray_48px_normal')}
          alt=""
          width={9}
          height={24}
        />
      </button>
      <div className={styles.preferencePlace}>
        <button
          type="button"
          className={styles.preference}
          onClick={() => openOwnPage('prefessionSetting')}
        >
          <img src={imgNoX('me_icon_preference_normal')} alt="" width={24} height={24} />
          <span>设置行业偏好，为你推荐专属内容。</span>
          <b>去设置</b>
        </button>
      </div>
    </>
  )
}
