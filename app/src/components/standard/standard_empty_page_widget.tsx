/**
 * The page for a whole page or list without content: empty or failed to load. It offers a retry,
 * and tries again by itself once there is a network. Parts of a page use `ViewStateEmpty`.
 */

import { useRef } from 'react'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import styles from '#app/components/standard/standard_empty_page_widget.module.css'
import { useLoadAgain } from '#app/components/standard/use_load_again.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { inSight } from '#toolkit/in_sight.ts'

export type PMEmptyType = 'NoContent' | 'NetworkError' | 'DataError' | 'NoVideo' | 'NoImage'

interface EmptyLook {
  readonly title: string
  readonly picture: Readonly<Record<PMWidgetColorStyle, string>>
  readonly hasButton?: true
}

const same = (picture: string) => ({ White: picture, Black: picture })
const looks: Readonly<Record<PMEmptyType, EmptyLook>> = {
  NoContent: {
    title: '暂无内容',
    picture: { White: 'no_content_white', Black: 'no_content_black' },
  },
  NetworkError: {
    title: '暂无网络',
    picture: { White: 'no_network_white', Black: 'no_network_black' },
    hasButton: true,
  },
  DataError: { title: '数据异常', picture: same('data_error_black'), hasButton: true },
  NoVideo: { title: '暂无视频', picture: same('no_video') },
  NoImage: { title: '暂无图片', picture: same('no_image') },
}

interface PMEmptyPageProps {
  type: PMEmptyType
  colorStyle?: PMWidgetColorStyle
  title?: string | undefined
  /** The title of the button, which is then shown for empty pages, too. */
  buttonTitle?: string | undefined
  onRefresh?: (() => void) | undefined
  /** For a view that does not begin at the top of the screen below a navigation bar. */
  noNavBarOffset?: boolean
  height?: number | undefined
}

export function PMEmptyPage({
  type,
  colorStyle = 'White',
  title,
  buttonTitle,
  onRefresh,
  noNavBarOffset = false,
  height,
}: PMEmptyPageProps) {
  const look = looks[type]
  const page = useRef<HTMLDivElement>(null)
  const refresh = () => {
    // A retry asks for the server's newest data.
    HttpManager.instance.cache.forgetMemory()
    onRefresh?.()
  }
  useLoadAgain(
    look.hasButton === true && onRefresh !== undefined,
    () => inSight(page.current),
    refresh,
  )
  return (
    <div
      ref={page}
      className={styles.page}
      data-color-style={colorStyle}
      data-raised={!noNavBarOffset || undefined}
      style={{ height }}
    >
      <img src={`assets/images/empty_page_${look.picture[colorStyle]}.webp`} alt="" />
      <p>{title ?? look.title}</p>
      {(look.hasButton || buttonTitle) && (
        <PMActionButton
          height={32}
          width={83}
          title={buttonTitle ?? '刷新'}
          contentStyle={colorStyle}
          onPressed={onRefresh && refresh}
        />
      )}
    </div>
  )
}
