/** The stage for a component that buttons can change. */

import type { ReactNode } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import styles from '#app/pages/ui_gallery/demos/stage.module.css'
import { GalleryPage } from '#app/pages/ui_gallery/gallery_page.tsx'

const colors = ['#ffffff', '#ff5252', '#4caf50', '#2196f3', '#ff9800']

/**
 * Goes round the five colours: 0 gives the first, 4 the last and 5 the first again, so callers can
 * count taps without a limit.
 */
export const colorAfter = (changes: number) => colors[changes % colors.length] ?? ''

export const Stage = ({ children }: { children: ReactNode }) => (
  <div className={styles.stage}>{children}</div>
)

interface ResettablePageProps {
  onReset: () => void
  children: ReactNode
}

/**
 * Frame for demos with a reset button in the bar. It holds no state: the caller keeps the settings
 * and restores them in `onReset`.
 */
export const ResettablePage = ({ onReset, children }: ResettablePageProps) => (
  <GalleryPage
    title="UI规范"
    colorStyle="Black"
    rightWidget={<PMActionButton height={26} width={52} title="重置" onPressed={onReset} />}
  >
    {children}
  </GalleryPage>
)
