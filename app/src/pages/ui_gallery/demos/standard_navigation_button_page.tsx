/*
 * Tries out the navigation bar on the page's own bar. The state `bar` holds its present settings,
 * and each button merges a partial change into it, so changes add up: an arrow added earlier stays
 * when the title becomes long. Before the settings reach `GalleryPage`, the fields that exist only
 * for this demo are taken out and turned into props the bar knows.
 */
import { type ComponentProps, useState } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import type { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { DemoButton } from '#app/pages/ui_gallery/demo_button.tsx'
import styles from '#app/pages/ui_gallery/demos/standard_navigation_button_page.module.css'
import { GalleryPage } from '#app/pages/ui_gallery/gallery_page.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'

/**
 * The settings of the bar, without the two props that the page always supplies itself.
 */
interface Bar extends Omit<ComponentProps<typeof PMNavigationWidget>, 'children' | 'onArrowTap'> {
  /**
   * Not a prop of the bar: it decides whether `onArrowTap` is passed at all.
   */
  readonly hasArrow?: boolean
  /** Colours the background of the view at the right, to show its size. */
  readonly hasRightBackground?: boolean
}

const title = 'UI规范 导航'

const save = (
  <PMActionButton
    height={26}
    width={48}
    title="保存"
    fontSize={12}
    contentStyle="Black"
    onPressed={() => showQToast('保存按钮点击')}
  />
)
const text = (
  <button type="button" className={styles.text} onClick={() => showQToast('按钮点击')}>
    按钮
  </button>
)
const icons = (
  <div className={styles.icons}>
    <button type="button" aria-label="下载" onClick={() => showQToast('下载点击')}>
      <img src={imgNoX('ic_download')} alt="" />
    </button>
    <button type="button" aria-label="删除" onClick={() => showQToast('删除点击')}>
      <img src={imgNoX('ic_cancel_big@3x')} alt="" />
    </button>
  </div>
)

/** The changes that the buttons make to the bar. */
const changes: Readonly<Record<string, Partial<Bar> | ((bar: Bar) => Partial<Bar>)>> = {
  变为Light界面: { colorStyle: 'White', transparent: false },
  变为Dark界面: { colorStyle: 'Black', transparent: false },
  变为视频蒙层界面: { colorStyle: 'Black', transparent: true },
  返回按钮变成箭头: { backStyle: 'Back' },
  返回按钮变成X: { backStyle: 'Close' },
  标题居左: { titleAlign: 'left' },
  标题居中: { titleAlign: 'center' },
  标题特别长: {
    title: '标题特别长的时候会怎么显示呀显示呀显示标题特别长的时候会怎么显示呀显示呀显示',
  },
  标题正常: { title },
  右边无按钮: { rightPadding: 16, rightWidget: null },
  右边保存按钮: { rightPadding: 16, rightWidget: save },
  右边文字按钮: { rightPadding: 16, rightWidget: text },
  右边双按钮: { rightPadding: 6, rightWidget: icons },
  添加箭头: { hasArrow: true },
  去除箭头: { hasArrow: false, arrowUp: false },
  添加按钮背景色: { hasRightBackground: true },
  // A function, because the new value depends on the present one. An unset `arrowUp` counts as
  // false, so the first tap turns the arrow up.
  箭头状态外部控制: ({ arrowUp = false }) => ({ arrowUp: !arrowUp }),
  底部添加线: { showBottomLine: true },
  底部去掉线: { showBottomLine: false },
}

export function StandardNavigationButtonPage() {
  const [bar, setBar] = useState<Bar>({ title, colorStyle: 'Black' })
  // Takes out what must not be spread as it is: the two demo flags, and the right widget, which is
  // wrapped in a box first so that its background can be coloured.
  const { hasArrow, hasRightBackground, rightWidget, ...settings } = bar
  // Stores the direction it is given, since the bar's arrow follows `bar.arrowUp`, and names that
  // same direction in the toast.
  const turnArrow = (arrowUp: boolean) => {
    setBar({ ...bar, arrowUp })
    showQToast(`箭头点击，目前为${arrowUp ? '上' : '下'}`)
  }
  return (
    <GalleryPage
      {...settings}
      rightWidget={
        <div className={styles.right} data-filled={hasRightBackground || undefined}>
          {rightWidget}
        </div>
      }
      onArrowTap={hasArrow ? turnArrow : undefined}
    >
      {Object.entries(changes).map(([name, change]) => (
        <DemoButton
          key={name}
          title={name}
          onPressed={() =>
            setBar({ ...bar, ...(typeof change === 'function' ? change(bar) : change) })
          }
        />
      ))}
    </GalleryPage>
  )
}
