/**
 * Small views for the states of a part of a page: empty, at its end, loading. Whole pages and lists
 * without content or a network take `PMEmptyPage`.
 */

import { imgNoX } from '#app/utils/asset_utils.ts'
import { px } from '#app/utils/ui_pixel.ts'
import styles from '#app/widgets/view_state_widget.module.css'

interface ViewStateEmptyProps {
  /** By default the view fills the height of its parent. */
  height?: number
  /** A tap anywhere on the view. */
  onTap?: () => void
}

export function ViewStateEmpty({ height, onTap }: ViewStateEmptyProps) {
  const View = onTap ? 'button' : 'div'
  return (
    <View className={styles.empty} style={{ height }} onClick={onTap && (() => onTap())}>
      <img src={imgNoX('page_empty_icon')} alt="" width={px(136)} height={px(136)} />
      无相关信息
    </View>
  )
}

/** The end of a list. */
export function NoMoreDataView({ margin }: { margin: string }) {
  return (
    <div className={styles.noMore} style={{ margin }}>
      <img src={imgNoX('icon_no_more_black')} alt="" width={px(70)} height={px(70)} />
      <span>没有更多了～</span>
    </div>
  )
}

/** Takes the colour of the text around it. */
export function LoadingView() {
  return (
    <svg
      className={styles.loading}
      viewBox="-12 -12 24 24"
      role="progressbar"
      aria-label="加载中"
      strokeWidth="2"
      strokeLinecap="round"
    >
      {spokes.map((opacity, index) => (
        <path key={opacity} d="M0-4.4V-9" opacity={opacity} transform={`rotate(${index * 45})`} />
      ))}
    </svg>
  )
}

const spokes = [0.18, 0.2, 0.22, 0.24, 0.3, 0.38, 0.48, 0.58]
