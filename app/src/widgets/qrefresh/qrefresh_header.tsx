import type { CSSProperties } from 'react'
import styles from '#app/widgets/qrefresh/qrefresh.module.css'
import { QRefreshArrow } from '#app/widgets/qrefresh/qrefresh_arrow.tsx'
import type { RefreshArea } from '#app/widgets/qrefresh/refresh_area.ts'
import { useEdge } from '#app/widgets/qrefresh/use_refresh.ts'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'

interface QClassicalHeaderProps {
  area: RefreshArea
  /** The header stays open until its promise is settled. */
  onRefresh: () => unknown
  /** Whether the list begins behind the status bar. */
  isAutoOffset?: boolean
}

/** The header of a list, visible when the list is pulled down. */
export function QClassicalHeader({ area, onRefresh, isAutoOffset = false }: QClassicalHeaderProps) {
  const { insetTop } = useNotifier(phoneScreen)
  const offset = isAutoOffset && insetTop > 25 ? insetTop : 0
  const extent = 60 + offset
  const work = () => {
    // A pull asks for the server's newest data.
    HttpManager.instance.cache.forgetMemory()
    return onRefresh()
  }
  const edge = useEdge(area, 'start', { extent, work })
  return (
    <div
      ref={edge}
      className={styles.header}
      style={{ '--extent': `${extent}px` } as CSSProperties}
    >
      <div className={styles.indicator} style={{ paddingTop: offset }}>
        <QRefreshArrow />
        <span className={styles.spinner}>
          <LoadingView />
        </span>
      </div>
    </div>
  )
}
