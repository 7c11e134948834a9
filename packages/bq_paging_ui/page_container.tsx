/** Shows one of the views that a list may need. */

import { type ReactNode, useState } from 'react'
import styles from '#packages/bq_paging_ui/page_container.module.css'

export type PageContainerType = 'idle' | 'loading' | 'content' | 'empty' | 'error'

type Views = Readonly<Partial<Record<Exclude<PageContainerType, 'idle'>, ReactNode>>>

/** Where a view is missing, the one before it stays. The content keeps its place while hidden. */
export function PageContainer({ type, ...views }: Views & { type: PageContainerType }) {
  const [shown, setShown] = useState<PageContainerType>('idle')
  const [hasContent, setHasContent] = useState(false)
  if (type !== shown && (type === 'idle' || views[type])) setShown(type)
  if (shown === 'content' && !hasContent) setHasContent(true)
  return (
    <>
      {hasContent && (
        <div className={styles.view} hidden={shown !== 'content'}>
          {views.content}
        </div>
      )}
      {shown !== 'idle' && shown !== 'content' && <div className={styles.view}>{views[shown]}</div>}
    </>
  )
}
