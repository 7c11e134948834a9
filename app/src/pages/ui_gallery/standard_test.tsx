/** The home of the gallery: the app's components, each in its states. */

import type { ComponentType } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { DemoButton } from '#app/pages/ui_gallery/demo_button.tsx'
import { PMBubbleWidget } from '#app/pages/ui_gallery/demos/pm_bubble_widget.tsx'
import { StandardBorderPage } from '#app/pages/ui_gallery/demos/standard_border_page.tsx'
import { StandardDialogButtonPage } from '#app/pages/ui_gallery/demos/standard_dialog_button_page.tsx'
import { StandardEmptyListPage } from '#app/pages/ui_gallery/demos/standard_empty_list_page.tsx'
import { StandardLoadingPage } from '#app/pages/ui_gallery/demos/standard_loading_page.tsx'
import { StandardNavigationButtonPage } from '#app/pages/ui_gallery/demos/standard_navigation_button_page.tsx'
import { StandardProgressPage } from '#app/pages/ui_gallery/demos/standard_progress_page.tsx'
import { StandardSingleListPage } from '#app/pages/ui_gallery/demos/standard_single_list_page.tsx'
import { StandardTabPage } from '#app/pages/ui_gallery/demos/standard_tab_page.tsx'
import { StandardTestBuildPage } from '#app/pages/ui_gallery/demos/standard_test_build_page.tsx'
import { StandardTestButtonPage } from '#app/pages/ui_gallery/demos/standard_test_button_page.tsx'
import { GalleryPage, openPage } from '#app/pages/ui_gallery/gallery_page.tsx'
import { Sections } from '#app/pages/ui_gallery/sections.tsx'
import * as PlumoVibrate from '#packages/plumo_vibrate/index.ts'

/**
 * The plain entries, by title. Object.entries keeps the order in which these keys are written, so
 * it is also the order of the buttons; a key that looks like a whole number, such as '1', would
 * move to the front. The browser test lists the titles in this order and must change along with
 * them.
 */
const pages: Readonly<Record<string, ComponentType>> = {
  弹窗相关: StandardDialogButtonPage,
  导航相关: StandardNavigationButtonPage,
  loading: StandardLoadingPage,
  进度圈: StandardProgressPage,
  Tab相关: StandardTabPage,
  缺省页相关: StandardEmptyListPage,
  整体页面相关: StandardSingleListPage,
  悬浮气泡组件: PMBubbleWidget,
  描边: StandardBorderPage,
  build: StandardTestBuildPage,
}

/**
 * Puts the button for 按钮相关 first and the entries of `pages` after it, which makes eleven in all.
 * In the mapped entries one title serves as the React key, the text of the button and the title
 * given to `openPage`.
 */
export default function StandardTest() {
  const more = (
    <PMActionButton
      height={26}
      width={52}
      title="更多"
      onPressed={() => openPage('更多组件', <Sections />)}
    />
  )
  // This entry stands apart from `pages` because it vibrates before it opens its page, while the
  // mapped buttons call nothing but `openPage`.
  const openButtons = () => {
    PlumoVibrate.feedback('light')
    openPage('按钮相关', <StandardTestButtonPage />, 'none')
  }
  return (
    <GalleryPage title="UI规范" rightWidget={more}>
      <DemoButton title="按钮相关" colorStyle="Red" onPressed={openButtons} />
      {Object.entries(pages).map(([title, Page]) => (
        <DemoButton key={title} title={title} onPressed={() => openPage(title, <Page />, 'none')} />
      ))}
    </GalleryPage>
  )
}
