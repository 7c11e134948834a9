/** Shows one of the views that a list may need. */

import { Activity, type ReactNode, useState } from 'react'

export type PageContainerType = 'idle' | 'loading' | 'content' | 'empty' | 'error'

type Views = Readonly<Partial<Record<Exclude<PageContainerType, 'idle'>, ReactNode>>>

/** Where a view is missing, the one before it stays. Content stays mounted while it is hidden. */
export function PageContainer({ type, ...views }: Views & { type: PageContainerType }) {
  const [shown, setShown] = useState<PageContainerType>('idle')
  const [hasContent, setHasContent] = useState(false)
  if (type !== shown && (type === 'idle' || views[type])) setShown(type)
  if (shown === 'content' && !hasContent) setHasContent(true)
  return (
    <>
      {hasContent && (
        <Activity mode={shown === 'content' ? 'visible' : 'hidden'}>{views.content}</Activity>
      )}
      {shown !== 'idle' && shown !== 'content' && views[shown]}
    </>
  )
}
