/** The banners at the top of the home tab, which move on by themselves. */

import { useCallback, useEffect, useRef, useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import type { Banner } from '#app/model/banner.ts'
import { HomeBloc } from '#app/pages/home/bloc/home_bloc.ts'
import styles from '#app/pages/home/widget/home_banners.module.css'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { PagerDots } from '#app/widgets/pager_dots.tsx'
import { appState } from '#packages/page_lifecycle/index.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { reducesMotion } from '#toolkit/motion.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { Pager } from '#toolkit/pager.ts'
import { SwipePager } from '#toolkit/swipe_pager.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Milliseconds that a settled banner stays before the next automatic move.
 */
const interval = 5000

export function HomeBanners() {
  const banners = useNotifier(HomeBloc.instance.banners)
  return (
    <div className={styles.place}>
      {banners && banners.length > 0 && <Carousel banners={banners} />}
      <div className={styles.edge} />
    </div>
  )
}

function Carousel({ banners }: { banners: readonly Banner[] }) {
  // Made once by the initializer and kept across renders, so the swiping view, the dots and the
  // timer below all work with the same pager.
  const [pager] = useState(() => new Pager())
  const view = useRef<HTMLDivElement>(null)
  const { length } = banners
  // A single banner gets no timer, no dots and no loop.
  const moves = length > 1

  // Runs the timer that turns the pages. A change in the number of banners starts it afresh,
  // because `moveOn` holds on to `length`.
  useEffect(() => {
    if (!moves) return
    const moveOn = () => {
      // The banners stay under a finger, on a hidden page and in a hidden app.
      const isSeen = appState.value !== 'paused' && view.current?.checkVisibility()
      // A tick that is skipped here is not made up for; the next chance comes a whole interval
      // later.
      if (pager.isMoving || !isSeen || reducesMotion()) return
      // The remainder leads from the last banner back to the first: with three banners, page 1
      // gives 2, and page 2 gives 3 % 3 = 0.
      pager.goTo((pager.page.value + 1) % length)
    }
    let timer = setInterval(moveOn, interval)
    // Each notice from `settled` starts the wait from zero. Otherwise a banner swiped in by hand 4
    // s into the interval would be gone after 1 s.
    const stopListening = pager.settled.listen(() => {
      clearInterval(timer)
      timer = setInterval(moveOn, interval)
    })
    // `timer` is read only when the cleanup runs, so this stops the latest timer and not just the
    // first one.
    return () => {
      clearInterval(timer)
      stopListening()
    }
  }, [pager, moves, length])

  // Stays the same function until a new list arrives. An index beyond the list yields undefined,
  // which `BannerView` accepts.
  const page = useCallback(
    (index: number) => <BannerView banner={banners[index]} index={index} />,
    [banners],
  )
  return (
    <div ref={view} className={styles.carousel}>
      <SwipePager pager={pager} count={length} loop={moves}>
        {page}
      </SwipePager>
      {moves && <PagerDots className={styles.dots} pager={pager} count={length} />}
    </div>
  )
}

function BannerView({ banner, index }: { banner: Banner | undefined; index: number }) {
  const open = () => {
    // A banner without a link ignores the tap, and no click is recorded for it.
    if (!banner?.detailUrl) return
    unawaited(appNavigator.followLink(banner.detailUrl), 'opening what a banner is about')
    Logger.addClickEventLog(LogConstant.kActionHomeBanner, { index })
  }
  return (
    <LoggerElementObserver
      element={LogConstant.kActionHomeBanner}
      storageKey={`home_swiper_${index}`}
      params={{ index }}
    >
      <button
        type="button"
        aria-label={`第${index + 1}个推荐`}
        className={styles.banner}
        onClick={open}
      >
        {banner?.image && <VyImage src={banner.image} />}
      </button>
    </LoggerElementObserver>
  )
}
