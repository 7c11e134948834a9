/*
 * Lists the variants of the empty page and opens the tapped one as a page of its own. One entry of
 * `pages` drives both sides: its title names the button and the opened page, and its colour style
 * sets the look of each.
 */
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import {
  PMEmptyPage,
  type PMEmptyType,
} from '#app/components/standard/standard_empty_page_widget.tsx'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { DemoButton } from '#app/pages/ui_gallery/demo_button.tsx'
import styles from '#app/pages/ui_gallery/demos/standard_empty_list_page.module.css'
import { GalleryPage, openPage } from '#app/pages/ui_gallery/gallery_page.tsx'

interface StandardSingleEmptyPageProps {
  readonly title: string
  readonly colorStyle: PMWidgetColorStyle
  readonly type: PMEmptyType
  /** Whether the view is below others, and not alone on its page. */
  readonly isPart?: boolean
}

/**
 * The titles must stay unique, since the list uses them as React keys.
 */
const pages: readonly StandardSingleEmptyPageProps[] = [
  { title: '暂无内容(白)', colorStyle: 'White', type: 'NoContent' },
  { title: '暂无内容(黑)', colorStyle: 'Black', type: 'NoContent' },
  { title: '暂无内容(黑) 局部', colorStyle: 'Black', type: 'NoContent', isPart: true },
  { title: '暂无网络(白)', colorStyle: 'White', type: 'NetworkError' },
  { title: '暂无网络(黑)', colorStyle: 'Black', type: 'NetworkError' },
  { title: '数据异常(黑)', colorStyle: 'Black', type: 'DataError' },
  { title: '暂无视频', colorStyle: 'Black', type: 'NoVideo' },
  { title: '暂无图片', colorStyle: 'Black', type: 'NoImage' },
]

/**
 * The entry's style reaches the button twice: `contentStyle` takes it as it is, while `colorStyle`
 * becomes red for anything but white. A black entry thus gets a red button.
 */
export const StandardEmptyListPage = () => (
  <GalleryPage title="空白页列表">
    {pages.map((page) => (
      <DemoButton
        key={page.title}
        title={page.title}
        colorStyle={page.colorStyle === 'White' ? 'White' : 'Red'}
        contentStyle={page.colorStyle}
        onPressed={() => openPage(page.title, <StandardSingleEmptyPage {...page} />)}
      />
    ))}
  </GalleryPage>
)

/**
 * With `isPart`, a block is placed above the empty view and the view is told to leave out its
 * offset for the navigation bar; the two go together. Refreshing loads nothing and only shows a
 * toast, so the view stays as it is.
 */
const StandardSingleEmptyPage = ({
  title,
  colorStyle,
  type,
  isPart = false,
}: StandardSingleEmptyPageProps) => (
  <PMNavigationWidget title={title} colorStyle={colorStyle}>
    <div className={styles.page}>
      {isPart && <div className={styles.above} />}
      <div className={styles.rest}>
        <PMEmptyPage
          colorStyle={colorStyle}
          type={type}
          noNavBarOffset={isPart}
          onRefresh={() => showQToast('刷新点击')}
        />
      </div>
    </div>
  </PMNavigationWidget>
)
