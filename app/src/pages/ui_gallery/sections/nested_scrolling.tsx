/*
 * Shows a header, a tab bar and three lists in one scrolling page, with a name that fades in as
 * the header scrolls away. One PageScroll connects the parts: PageScroller receives it, an effect
 * listens to its offset and the name's button calls toTop on it. The tab is React state, set by
 * both the tab bar and the scroller, while the opacity is written straight to the button.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { QTabBar } from '#app/components/standard/qtab_bar.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import styles from '#app/pages/ui_gallery/sections/nested_scrolling.module.css'
import { QClassicalFooter } from '#app/widgets/qrefresh/qrefresh_footer.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { PageScroll, PageScroller } from '#toolkit/page_scroller.tsx'
import { WindowedList } from '#toolkit/windowed_list.tsx'

const titles = ['视频剪辑', '模板视频', '草稿']
const cards = Array.from({ length: 100 }, (_, number) => ({ number }))

/**
 * Each tab has its own instance and so its own count and refresh area. The different starts give a
 * list of 10 cards, one of 20 and one of a single card.
 */
function Cards({ start }: { start: number }) {
  const area = useRefresh()
  const [count, setCount] = useState(start)
  // The promise settles after the count is raised. From a start of 1 the counts run 11, 21 and on
  // to 101, beyond the 100 cards; slice copes with that, and noMore compares with >= for the same
  // reason.
  const loadMore = async () => {
    await new Promise((resolve) => setTimeout(resolve, 800))
    setCount(count + 10)
  }
  return (
    <div ref={area.attach}>
      <WindowedList items={cards.slice(0, count)} columns={2} columnGap={5} rowGap={5}>
        {({ number }) => (
          <div className={styles.card} style={{ height: 120 + ((number * 37) % 90) }}>
            {number}
          </div>
        )}
      </WindowedList>
      <QClassicalFooter
        area={area}
        onLoad={loadMore}
        noMore={count >= cards.length}
        enableInfiniteLoad={false}
      />
    </div>
  )
}

export default function NestedScrolling() {
  const [scroll] = useState(() => new PageScroll())
  const [tab, setTab] = useState(0)
  const name = useRef<HTMLButtonElement>(null)
  // The effect returns what onScroll returns, and React calls that as the cleanup, so it has to be
  // the function that ends the subscription.
  useLayoutEffect(
    () =>
      scroll.onScroll(({ headerOffset }) => {
        // The opacity rises evenly over the first 120 of the offset and then stays at 1: 30 gives
        // 0.25, 60 gives 0.5, 180 gives 1.
        if (name.current) name.current.style.opacity = `${Math.min(1, headerOffset / 120)}`
      }),
    [scroll],
  )
  return (
    <Example title="PageScroller: a header that scrolls away, and a name that comes instead" isWide>
      <div className={styles.page}>
        <button ref={name} type="button" className={styles.name} onClick={() => scroll.toTop()}>
          林晓晴
        </button>
        <div className={styles.scroller}>
          <PageScroller
            scroll={scroll}
            header={<div className={styles.header}>林晓晴</div>}
            bar={
              <div className={styles.bar}>
                <QTabBar titles={titles} index={tab} onTap={setTab} showBottomLine />
              </div>
            }
            tab={tab}
            onTab={setTab}
          >
            <Cards start={10} />
            <Cards start={20} />
            <Cards start={1} />
          </PageScroller>
        </div>
      </div>
    </Example>
  )
}
