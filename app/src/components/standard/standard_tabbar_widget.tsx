/** Tabs over pages: a tap on a tab or a swipe shows another page. */

import {
  Children,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import { QTabBar } from '#app/components/standard/qtab_bar.tsx'
import styles from '#app/components/standard/standard_tabbar_widget.module.css'
import { logTabClick } from '#app/components/standard/tab_click_log.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import { ErrorBoundary } from '#toolkit/error_boundary.tsx'
import { glide } from '#toolkit/motion.ts'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'

interface PMTabBarControllerProps {
  /** The pages. Each is rendered when it first becomes visible, and stays mounted. */
  pageList: readonly ReactNode[]
  tabTitleList: readonly string[]
  colorStyle: PMWidgetColorStyle
  showBottomLine: boolean
  /** The index of the shown tab, for owners that read or set it. */
  tabController?: Notifier<number>
  /** Called twice for a tap: when the change begins, and when the page is shown. */
  callBack?: (indexIsChanging: boolean, index: number) => void
  /** Called when the user sees another tab, or the same one after another page had covered it. */
  pageLogCallBack?: (index: number, shownAgain: boolean) => void
  tabClickCallBack?: (index: number) => void
  /** A view at the right end of the bar. */
  barEnd?: ReactNode
}

export function PMTabBarController({
  pageList,
  tabTitleList,
  colorStyle,
  showBottomLine,
  tabController,
  callBack,
  pageLogCallBack,
  tabClickCallBack,
  barEnd,
}: PMTabBarControllerProps) {
  const [ownController] = useState(() => new Notifier(0))
  const controller = tabController ?? ownController
  const index = useNotifier(controller)
  const [position] = useState(() => new Notifier(index))
  const [made, setMade] = useState<readonly number[]>([index])
  const pager = useRef<HTMLDivElement>(null)

  const tellChange = (isChanging: boolean, to: number) => {
    logTabClick(to, tabTitleList[to])
    callBack?.(isChanging, to)
  }
  const settle = useEffectEvent((to: number) => {
    tellChange(false, to)
    pageLogCallBack?.(to, false)
  })
  useEffect(() => controller.listen((to) => settle(to)), [controller])

  const tap = (tab: number) => {
    tabClickCallBack?.(tab)
    if (tab !== index) tellChange(true, tab)
    controller.value = tab
  }

  const makePages = (...pages: number[]) => {
    if (pages.some((page) => !made.includes(page))) setMade([...made, ...pages])
  }
  makePages(index)

  useLayoutEffect(() => {
    if (!pager.current) return
    const arrive = glide([...pager.current.children].flatMap((page) => [...page.children]))
    pager.current.scrollLeft = index * pager.current.clientWidth
    if (position.value !== index) arrive()
    position.value = index
  }, [index, position])

  useLayoutEffect(() => {
    const { current: view } = pager
    if (!view) return
    // A hidden pager cannot scroll, and gets its position here.
    const resized = new ResizeObserver(() => {
      view.scrollLeft = controller.value * view.clientWidth
    })
    resized.observe(view)
    return () => resized.disconnect()
  }, [controller])

  const followFinger = () => {
    const { scrollLeft = 0, clientWidth = 0 } = pager.current ?? {}
    if (clientWidth === 0) return
    const at = scrollLeft / clientWidth
    const nearest = Math.round(at)
    const hasArrived = Math.abs(at - nearest) * clientWidth < 1
    position.value = hasArrived ? nearest : at
    if (hasArrived) controller.value = nearest
    else makePages(Math.floor(at), Math.ceil(at))
  }

  const view = (
    <div className={styles.view} data-color-style={colorStyle}>
      <div className={styles.bar}>
        <div className={styles.tabs}>
          <QTabBar
            titles={tabTitleList}
            onTap={tap}
            index={index}
            position={position}
            colorStyle={colorStyle}
            showBottomLine={showBottomLine}
          />
        </div>
        {barEnd && (
          <div className={styles.barEnd} data-line={showBottomLine || undefined}>
            {barEnd}
          </div>
        )}
      </div>
      <div ref={pager} className={styles.pager} onScroll={followFinger}>
        {Children.map(pageList, (page, tab) => (
          <div className={styles.page} role="tabpanel" aria-label={tabTitleList[tab]}>
            {/* During its animation an element does not notice that its parent becomes inert. */}
            <div inert={tab !== index}>
              <ErrorBoundary>{made.includes(tab) && page}</ErrorBoundary>
            </div>
          </div>
        ))}
      </div>
    </div>
  )
  const shownBefore = useRef(false)
  if (!pageLogCallBack) return view
  const onPageShow = () => {
    pageLogCallBack(index, shownBefore.current)
    shownBefore.current = true
  }
  return <LoggerPageObserver onPageShow={onPageShow}>{view}</LoggerPageObserver>
}
