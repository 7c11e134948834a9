import { useEffect } from 'react'
import { useLoadAgain } from '#app/components/standard/use_load_again.ts'
import styles from '#app/widgets/qrefresh/qrefresh.module.css'
import { QRefreshArrow } from '#app/widgets/qrefresh/qrefresh_arrow.tsx'
import type { RefreshArea } from '#app/widgets/qrefresh/refresh_area.ts'
import { useEdge } from '#app/widgets/qrefresh/use_refresh.ts'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'

interface QClassicalFooterProps {
  area: RefreshArea
  /** The footer stays open until its promise is settled. */
  onLoad: () => unknown
  noMore: boolean
  /** The last page has failed to load: the footer says so, and waits for the user to try again. */
  hasFailed?: boolean
  noMoreText?: string | undefined
  /** Replaces the arrow, for lists that load something else than their rest. */
  moreText?: string
  /** Whether the next page loads as soon as the end comes near. Such a list shows no end text. */
  enableInfiniteLoad?: boolean
}

/** The footer of a list: an arrow to pull or tap for more, or a text at the end of the list. */
export function QClassicalFooter({
  area,
  onLoad,
  noMore,
  hasFailed = false,
  noMoreText = '没有更多了哦～',
  moreText,
  enableInfiniteLoad = true,
}: QClassicalFooterProps) {
  const isInfinite = enableInfiniteLoad && !hasFailed
  const edge = useEdge(area, 'end', {
    extent: 40,
    work: noMore ? undefined : onLoad,
    isInfinite,
  })
  useLoadAgain(hasFailed && !noMore, () => area.inSight(), onLoad)
  useEffect(() => {
    if (isInfinite && !noMore) area.loadNearEnd()
  }, [area, isInfinite, noMore])
  return (
    <div
      ref={edge}
      className={styles.footer}
      data-direction={area.direction}
      data-infinite={isInfinite || undefined}
    >
      <div className={styles.indicator}>
        {noMore ? (
          !enableInfiniteLoad && <span className={styles.note}>{noMoreText}</span>
        ) : (
          <button
            type="button"
            aria-label={hasFailed || moreText ? undefined : '加载更多'}
            onClick={({ currentTarget }) => {
              focusBefore(currentTarget)
              area.pull('end')
            }}
          >
            {hasFailed || moreText ? (
              <span className={styles.note}>{hasFailed ? '加载失败，点击重试' : moreText}</span>
            ) : (
              <QRefreshArrow />
            )}
          </button>
        )}
        <span className={styles.spinner}>
          <LoadingView />
        </span>
      </div>
    </div>
  )
}

/** Moves the focus before the element, so that the next Tab reaches the first of the new items. */
function focusBefore(element: HTMLElement) {
  const focusable = [...document.querySelectorAll<HTMLElement>('a, button, input, [tabindex="0"]')]
  focusable[focusable.indexOf(element) - 1]?.focus({ preventScroll: true })
}
