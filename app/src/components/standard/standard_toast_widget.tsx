/** Short messages over everything. A new one takes the place of the one that is shown. */

import type { ReactNode } from 'react'
import '#app/components/standard/palette.css'
import styles from '#app/components/standard/standard_toast_widget.module.css'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'

interface QToastOptions {
  /** In milliseconds. */
  duration?: number
  position?: 'top' | 'center'
}

const content = new Notifier<ReactNode>(null)
let shown: OverlayHandle | null = null
let timer = 0

export function showQToast(text: string, { duration, position = 'top' }: QToastOptions = {}): void {
  showQToastWidget(<p className={`${styles.text} ${styles[position]}`}>{text}</p>, duration)
}

/** The large body of a toast in the middle, for `showQToastWidget`. */
export const buildQToast = (text: string) => <p className={styles.large}>{text}</p>

export function showQToastWidget(view: ReactNode, duration = 2300): void {
  content.value = view
  shown ??= overlays.open(<Toast />, { touchable: false })
  clearTimeout(timer)
  timer = window.setTimeout(disMissToast, duration)
}

export function disMissToast(): void {
  clearTimeout(timer)
  shown?.close()
  shown = null
}

function Toast() {
  return (
    <div className={styles.toast} role="status">
      {useNotifier(content)}
    </div>
  )
}
