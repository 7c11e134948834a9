/** Records each time that the page inside it is shown. */

import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import type { Params } from '#app/logger/event_record.ts'
import * as Logger from '#app/logger/logger.ts'
import { listenToPageShows } from '#app/logger/logger_route_observer.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'

interface PageShowsProps {
  pageName?: string | undefined
  params?: Params | undefined
  /** Called in place of the record. */
  onPageShow?: (() => void) | undefined
}

export function LoggerPageObserver({
  children,
  ...shows
}: PageShowsProps & { children: ReactNode }) {
  return (
    <>
      {/* Before the page, since a page within it is shown after it. */}
      <PageShows {...shows} />
      {children}
    </>
  )
}

function PageShows({ pageName, params, onPageShow }: PageShowsProps) {
  const { route } = useRoute()
  const pageId = useRef('')

  useEffect(() => {
    if (pageName !== undefined) pageId.current = `${pageName}-${Logger.nextIndex(pageName)}`
  }, [pageName])

  const show = useEffectEvent(() => {
    console.log(`PageObserver: didPageShow ${pageId.current}`)
    if (onPageShow) onPageShow()
    else if (pageName !== undefined) Logger.pageShow(pageName, { pageId: pageId.current, params })
  })
  useEffect(() => listenToPageShows(route, () => show()), [route])
  return null
}
