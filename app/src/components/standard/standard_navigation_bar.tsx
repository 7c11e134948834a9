/**
 * For pages with buttons in their bar, a dark look or a video below it: the standard bar, and the
 * frame of a page that has it. Plain white pages with only a title take `QNavigationBar`.
 */

import type { ReactNode } from 'react'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import { useLeavePage } from '#app/components/standard/leave_page.ts'
import styles from '#app/components/standard/standard_navigation_bar.module.css'
import { img, imgNoX } from '#app/utils/asset_utils.ts'
import { useDarkTop } from '#toolkit/dark_top.ts'

export type PMNavigationBarBackStyle = 'Back' | 'Close'

interface NavigationBarSettings {
  title?: string
  titleAlign?: 'left' | 'center'
  /** Replaces the title and its arrow. */
  titleWidget?: ReactNode
  showBack?: boolean
  backStyle?: PMNavigationBarBackStyle
  /** Called before the page closes; false keeps it open. */
  onBack?: (() => boolean) | undefined
  rightWidget?: ReactNode
  /** The space behind `rightWidget`. */
  rightPadding?: number
  colorStyle?: PMWidgetColorStyle
  /** For a bar over a video: its background is only a gradient. */
  transparent?: boolean
  /** Shows an arrow beside the title. A tap on it asks for the other direction. */
  onArrowTap?: ((up: boolean) => void) | undefined
  arrowUp?: boolean
  showBottomLine?: boolean
}

interface PMNavigationBarProps extends NavigationBarSettings {
  /** For a bar that does not begin at the top of the screen. */
  ignoreStatusBar?: boolean
}

export function PMNavigationBar({
  title = '',
  titleAlign = 'center',
  titleWidget,
  showBack = true,
  backStyle = 'Back',
  onBack,
  rightWidget,
  rightPadding = 16,
  colorStyle = 'White',
  transparent = false,
  onArrowTap,
  arrowUp = false,
  showBottomLine = false,
  ignoreStatusBar = false,
}: PMNavigationBarProps) {
  const leavePage = useLeavePage(onBack)
  useDarkTop(transparent || colorStyle === 'Black')
  return (
    <header
      className={styles.bar}
      data-color-style={colorStyle}
      data-transparent={transparent || undefined}
      data-line={showBottomLine || undefined}
      data-below-status-bar={ignoreStatusBar || undefined}
    >
      <div className={styles.toolbar} data-align={titleAlign}>
        <div className={styles.leading}>
          {showBack && (
            <button
              type="button"
              aria-label={backStyle === 'Back' ? '返回' : '关闭'}
              onClick={leavePage}
            >
              <img src={backIcon(transparent, colorStyle, backStyle)} alt="" />
            </button>
          )}
        </div>
        <div className={styles.middle}>
          {titleWidget ??
            (title && <Title title={title} arrowUp={arrowUp} onArrowTap={onArrowTap} />)}
        </div>
        <div className={styles.trailing} style={{ paddingRight: rightPadding }}>
          {rightWidget}
        </div>
      </div>
    </header>
  )
}

function backIcon(
  transparent: boolean,
  colorStyle: PMWidgetColorStyle,
  backStyle: PMNavigationBarBackStyle,
): string {
  const isDark = transparent || colorStyle === 'Black'
  if (backStyle === 'Close') return imgNoX(`standard_navi_close_in_${isDark ? 'dark' : 'white'}`)
  if (transparent) return imgNoX('standard_navi_back_in_trans')
  return imgNoX(`standard_navi_back_in_${isDark ? 'dark' : 'white'}`)
}

interface TitleProps {
  title: string
  arrowUp: boolean
  onArrowTap: ((up: boolean) => void) | undefined
}

function Title({ title, arrowUp, onArrowTap }: TitleProps) {
  if (!onArrowTap) return <h1 className={styles.title}>{title}</h1>
  return (
    <h1 className={styles.title}>
      <button type="button" aria-expanded={arrowUp} onClick={() => onArrowTap(!arrowUp)}>
        <span>{title}</span>
        <img src={img('album_icon_down')} alt="" />
      </button>
    </h1>
  )
}

interface PMNavigationWidgetProps extends NavigationBarSettings {
  children: ReactNode
}

/** The content begins below the bar, or at the top of the screen under a transparent one. */
export function PMNavigationWidget({ children, ...settings }: PMNavigationWidgetProps) {
  const { colorStyle = 'White' } = settings
  return (
    <div className={styles.page} data-color-style={colorStyle}>
      <PMNavigationBar {...settings} />
      <div className={styles.content}>{children}</div>
    </div>
  )
}
