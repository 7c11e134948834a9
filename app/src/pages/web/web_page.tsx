/** The page that shows a web page. That one may set the title and close itself with a result. */

import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import type { Params } from '#app/logger/event_record.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import {
  type Ask,
  callBack,
  type PlumoJsBridgeModel,
  webPageOptions,
} from '#app/pages/web/tovi_channel.ts'
import { WebFrame } from '#app/pages/web/web_frame.tsx'
import styles from '#app/pages/web/web_page.module.css'
import { captchaResult } from '#app/service/account/captcha.ts'
import * as QLog from '#app/utils/q_log.ts'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { webPages } from '#platform/web_pages.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'

interface WebPageProps {
  url?: string
  pageName?: string
  pageParams?: Params
}

/**
 * The title is kept here because the bar that shows it lies around the web view, which reports it
 * through `onTitle`. Without an address, or with an empty one, no web view is made.
 */
export default function WebPage({ url, pageName, pageParams }: WebPageProps) {
  const [title, setTitle] = useState('')
  return (
    <LoggerPageObserver pageName={pageName} params={pageParams}>
      <QNavigationBar title={title} showBorder borderColor="#e0e0e0">
        {url ? (
          <WebView url={url} title={title} onTitle={setTitle} />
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

/**
 * Loading has two stages that share one status: the phone gives an address, then the frame loads
 * it. Either can fail. The frame stays mounted below the loading and failure views, as a reload is
 * asked of the page inside it.
 */
function WebView({ url, title, onTitle }: WebViewProps) {
  const { close } = useRoute()
  const [status, setStatus] = useState<'loading' | 'loaded' | 'failed'>('loading')
  const { address, open } = useFrameAddress(url, () => setStatus('failed'))
  /** Reloads the page that has failed to load; null while there is no frame. */
  const reload = useRef<(() => void) | null>(null)

  // Repeats the stage that failed. Once there is a frame, `open` would not help: setting the same
  // address again does not make the frame load.
  function retry() {
    setStatus('loading')
    if (reload.current) reload.current()
    else open()
  }

  function receive({ method, callback, message }: PlumoJsBridgeModel, ask: Ask) {
    if (method === 'setPageTitle') {
      // A missing title clears the bar, while one of another type, such as 7, is ignored.
      const newTitle = message.title ?? ''
      if (typeof newTitle === 'string') onTitle(newTitle)
    }
    if (method === 'submitData') {
      // The page is answered first, because closing takes its frame away. Data without a captcha
      // result, such as "none", leaves the page open.
      callBack(callback, ask)
      const result = captchaResult(message)
      if (result) close(result)
    }
  }

  return (
    <div className={styles.view}>
      {address && (
        <WebFrame
          address={address}
          title={title || '网页'}
          onLoad={() => {
            console.log('onPageFinished')
            // A frame can also fire `load` after a failure, which must not hide the failure view.
            // `retry` sets "loading" first, so the next load counts again.
            setStatus((current) => (current === 'failed' ? current : 'loaded'))
          }}
          onMessage={receive}
          onFailed={(ask) => {
            reload.current = () => ask({ reload: true })
            setStatus('failed')
          }}
        />
      )}
      {status === 'loading' && (
        <div className={styles.loading}>
          <LoadingView />
        </div>
      )}
      {status === 'failed' && (
        <div className={styles.failure}>
          <PMEmptyPage type="NetworkError" onRefresh={retry} />
        </div>
      )}
    </div>
  )
}

/** The address at which the phone serves the page; null until the phone has answered. */
function useFrameAddress(url: string, onFailed: () => void) {
  const [address, setAddress] = useState<string | null>(null)
  const open = () => {
    webPages.open(url, webPageOptions()).then(setAddress, (error) => {
      QLog.e(`a web page cannot be shown: ${error}`)
      onFailed()
    })
  }
  // Opens once, when the view appears; a later change of `url` does not open anything by itself.
  const openFirst = useEffectEvent(open)
  useEffect(() => openFirst(), [])
  return { address, open }
}
