/** Short messages over everything. A new one takes the place of the one that is shown. */

import type { ReactNode } from 'react'
import styles from '#app/components/standard/standard_toast_widget.module.css'
import type { NavigatorObserver } from '#toolkit/navigator/navigator.ts'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'
import { phoneScreen } from '#toolkit/screen.ts'

interface QToastOptions {
  /** In milliseconds. */
  duration?: number
  position?: 'top' | 'center' | 'bottom'
}

interface Toast {
  readonly overlay: OverlayHandle
  readonly content: Notifier<ReactNode>
  since: number
}

/**
 * In milliseconds. A toast that is younger survives the closing of its page, so that it can be
 * read.
 */
const partingTime = 500

let shown: Toast | null = null
let timer = 0

export function showQToast(text: string, { duration, position = 'top' }: QToastOptions = {}): void {
  const view = (
    <p className={styles.text} data-position={position}>
      {text}
    </p>
  )
  showQToastWidget(view, duration)
}

/** The large body of a toast in the middle, for `showQToastWidget`. */
export const buildQToast = (text: string) => <p className={styles.large}>{text}</p>

export function showQToastWidget(view: ReactNode, duration = 2300): void {
  shown ??= openToast()
  shown.content.value = view
  shown.since = performance.now()
  clearTimeout(timer)
  timer = window.setTimeout(disMissToast, duration)
}

export function disMissToast(): void {
  clearTimeout(timer)
  shown?.overlay.close()
  shown = null
}

/** Closes a toast together with the page that has shown it. */
export const toastObserver: NavigatorObserver = {
  didPop: () => {
    if (shown && performance.now() - shown.since > partingTime) disMissToast()
  },
}

/** Each toast has a content of its own, which stays the same while it fades out. */
function openToast(): Toast {
  const content = new Notifier<ReactNode>(null)
  const overlay = overlays.open(<ToastView content={content} />, { touchable: false })
  return { content, overlay, since: 0 }
}

function ToastView({ content }: Pick<Toast, 'content'>) {
  const { keyboard } = useNotifier(phoneScreen)
  return (
    <div className={styles.toast} style={{ bottom: keyboard }} role="status">
      {useNotifier(content)}
    </div>
  )
}
