/** The frame for web pages that the phone serves. */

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
  // A layout effect, so that the listener is there before the page can send its first message.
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
      // Everything is allowed except replacing the whole app by another page.
      sandbox="allow-forms allow-same-origin allow-scripts"
      onLoad={onLoad}
    />
  )
}
