import type { ReactNode } from 'react'
import styles from '#app/pages/home/widget/card_strip.module.css'
import { QClassicalFooter } from '#app/widgets/qrefresh/qrefresh_footer.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { dragSideways } from '#toolkit/drag_sideways.ts'

interface CardStripProps {
  children: ReactNode
  /** Called when the user pulls the strip past its last card. */
  onMore?: () => void
}

/** Cards side by side that scroll sideways. */
export function CardStrip({ children, onMore }: CardStripProps) {
  const area = useRefresh('x')
  return (
    <div ref={dragSideways} className={styles.strip}>
      <div ref={area.attach} className={styles.cards}>
        {children}
        {onMore && (
          <QClassicalFooter
            area={area}
            onLoad={onMore}
            noMore={false}
            moreText="查看更多"
            enableInfiniteLoad={false}
          />
        )}
      </div>
    </div>
  )
}
