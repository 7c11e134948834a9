/** Shows a page of the web, which may set the title and close itself with a result. */

import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import type { Params } from '#app/logger/event_record.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import { callBack, listenToFrame, type PlumoJsBridgeModel } from '#app/pages/web/tovi_channel.ts'
import styles from '#app/pages/web/web_page.module.css'
import { captchaResult } from '#app/service/account/captcha.ts'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { webAddress } from '#platform/device_info.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'

interface WebPageProps {
  url?: string
  pageName?: string
  pageParams?: Params
}

export default function WebPage({ url, pageName, pageParams }: WebPageProps) {
  const [title, setTitle] = useState('')
  return (
    <LoggerPageObserver pageName={pageName} params={pageParams}>
      <QNavigationBar title={title} showBorder borderColor="#e0e0e0">
        {url ? (
          <WebView url={webAddress(url)} title={title} onTitle={setTitle} />
        ) : (
          <PMEmptyPage type="NoContent" />
        )}
      </QNavigationBar>
    </LoggerPageObserver>
  )
}

interface WebViewProps {
  url: string
  title: string
  onTitle: (title: string) => void
}

function WebView({ url, title, onTitle }: WebViewProps) {
  const { close } = useRoute()
  const frame = useRef<HTMLIFrameElement>(null)
  const [isLoaded, setLoaded] = useState(false)

  const receive = useEffectEvent((view: HTMLIFrameElement, model: PlumoJsBridgeModel) => {
    const { method, callback, message } = model
    if (method === 'setPageTitle') {
      const newTitle = message.title ?? ''
      if (typeof newTitle === 'string') onTitle(newTitle)
    }
    if (method === 'submitData') {
      if (callback) callBack(view, callback)
      const result = captchaResult(message)
      if (result) close(result)
    }
  })
  useEffect(() => {
    const view = frame.current
    return view ? listenToFrame(view, (model) => receive(view, model)) : undefined
  }, [])

  return (
    <div className={styles.view}>
      <iframe
        ref={frame}
        src={url}
        title={title || '网页'}
        // It may do what it likes, except take the whole app to another address.
        sandbox="allow-forms allow-popups allow-popups-to-escape-sandbox allow-same-origin allow-scripts"
        onLoad={() => setLoaded(true)}
      />
      {!isLoaded && (
        <div className={styles.loading}>
          <LoadingView />
        </div>
      )}
    </div>
  )
}
