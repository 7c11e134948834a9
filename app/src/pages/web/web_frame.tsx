/** Shows the web page that the phone serves at an address, and receives its messages. */

import { useEffectEvent, useLayoutEffect, useRef } from 'react'
import { type FrameListener, listenToFrame } from '#app/pages/web/tovi_channel.ts'

interface WebFrameProps extends FrameListener {
  address: string
  title: string
  onLoad: () => void
}

export function WebFrame({ address, title, onLoad, onMessage, onFailed }: WebFrameProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  const hearMessage = useEffectEvent(onMessage)
  const hearFailure = useEffectEvent(onFailed)
  // Before anything else can run: a page may speak as soon as it is in its frame.
  useLayoutEffect(() => {
    const view = frame.current
    if (!view) return
    return listenToFrame(view, {
      onMessage: (model, ask) => hearMessage(model, ask),
      onFailed: (ask) => hearFailure(ask),
    })
  }, [])
  return (
    <iframe
      ref={frame}
      src={address}
      title={title}
      // It may do what it likes, except take the whole app to another address.
      sandbox="allow-forms allow-same-origin allow-scripts"
      onLoad={onLoad}
    />
  )
}
