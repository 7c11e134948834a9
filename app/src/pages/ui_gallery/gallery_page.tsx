/** The frame of the gallery's pages, and how one of them opens. */

import type { ComponentProps, ReactNode } from 'react'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import styles from '#app/pages/ui_gallery/gallery_page.module.css'
import { appNavigator } from '#app/routers/app_navigator.ts'
import type { RouteSettings } from '#toolkit/navigator/navigator.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Every prop except the children goes to the bar widget. `|| undefined` matters for the attribute:
 * React leaves out an undefined data attribute but writes false as the text "false", which a plain
 * attribute selector would still match.
 */
export function GalleryPage({ children, ...bar }: ComponentProps<typeof PMNavigationWidget>) {
  return (
    <PMNavigationWidget {...bar}>
      <div className={styles.page} data-below-bar={bar.transparent || undefined}>
        {children}
      </div>
    </PMNavigationWidget>
  )
}

export function openPage(
  name: string,
  view: ReactNode,
  transition: RouteSettings['transition'] = 'fromRight',
): void {
  // The push is not awaited, so callers get control back at once and learn nothing of its result.
  unawaited(appNavigator.push({ name, view, transition }), `opening ${name}`)
}
