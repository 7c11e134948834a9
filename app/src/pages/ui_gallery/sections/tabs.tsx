/*
 * Shows the tab components of the app in four examples. The two QTabBar examples share one index
 * in the state of this component, while PMTabBarController gets only titles and pages, and
 * TabScrollBar gets a Notifier and a tap handler that does nothing.
 */
import { useState } from 'react'
import { QTabBar } from '#app/components/standard/qtab_bar.tsx'
import { PMTabBarController } from '#app/components/standard/standard_tabbar_widget.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import styles from '#app/pages/ui_gallery/sections/tabs.module.css'
import { TabScrollBar } from '#app/widgets/tab_scrollbar.tsx'
import { Notifier } from '#toolkit/notifier.ts'

const titles = ['优质广告', '精选案例', '学院课程', '青禾热门']
const industries = [
  '推荐',
  '电商',
  '游戏',
  '教育培训',
  '金融',
  '生活服务',
  '文化娱乐',
  '汽车',
  '房产',
]

export default function Tabs() {
  // Both QTabBar examples read and set this index, so a tap in either moves the two together.
  const [tab, setTab] = useState(0)
  // The initializer runs for the first render only, so the renders after `setTab` hand the same
  // Notifier to TabScrollBar.
  const [section] = useState(() => new Notifier(0))
  return (
    <>
      <Example title="PMTabBarController over pages" isWide>
        <div className={styles.pages}>
          <PMTabBarController
            tabTitleList={titles}
            pageList={titles.map((title) => <p key={title}>{title}</p>)}
            showBottomLine
            colorStyle="White"
          />
        </div>
      </Example>
      <Example title="QTabBar" isWide>
        <QTabBar titles={industries} index={tab} onTap={setTab} isScrollable showBottomLine />
      </Example>
      <Example title="QTabBar with a dot" colorStyle="Black" isWide>
        <QTabBar
          className={styles.dotted}
          titles={industries}
          index={tab}
          onTap={setTab}
          isScrollable
          indicatorWidth={4}
          indicatorHeight={4}
        />
      </Example>
      <Example title="TabScrollBar" isWide>
        <TabScrollBar
          titles={['数据概览', '效果数据', '行为数据', '资产利用率']}
          section={section}
          onTap={() => {}}
        />
      </Example>
    </>
  )
}
