/*
 * Shows four tab bars, one for each pairing of colour style and bottom line, under a caption that
 * is also the React key.
 */
import { PMTabBarController } from '#app/components/standard/standard_tabbar_widget.tsx'
import styles from '#app/pages/ui_gallery/demos/standard_tab_page.module.css'
import { GalleryPage } from '#app/pages/ui_gallery/gallery_page.tsx'

const bars = [
  { caption: '黑色系不显示辅助线', colorStyle: 'Black', showBottomLine: false },
  { caption: '白色系不显示辅助线', colorStyle: 'White', showBottomLine: false },
  { caption: '黑色系显示辅助线', colorStyle: 'Black', showBottomLine: true },
  { caption: '白色系显示辅助线', colorStyle: 'White', showBottomLine: true },
] as const
/**
 * Four equal titles; each bar maps them to as many null pages, so tabs and pages match in number
 * while only the bar has something to show.
 */
const titles = Array(4).fill('标题')

export const StandardTabPage = () => (
  <GalleryPage title="UI规范 tab">
    {bars.map(({ caption, ...look }) => (
      <section key={caption} className={styles.section}>
        <h2>{caption}</h2>
        <PMTabBarController tabTitleList={titles} pageList={titles.map(() => null)} {...look} />
      </section>
    ))}
  </GalleryPage>
)
