/**
 * The box of a dialog in the middle of the screen, for any content:
 * `overlays.open(({ close }) => <YYDialog label="…">…</YYDialog>, kDialogOverlay)`.
 */

import type { ReactNode } from 'react'
import styles from '#app/components/dialog/vela_custom_dialog.module.css'
import type { OverlayOptions } from '#toolkit/overlays.tsx'

/** Only the dialog's own buttons and the back key close it. */
export const kDialogOverlay: OverlayOptions = {
  barrier: 'rgb(0 0 0 / 30%)',
  closesOnTapBeside: false,
}

interface YYDialogProps {
  /** The accessible name. */
  label: string
  children: ReactNode
  borderRadius?: number
}

export function YYDialog({ label, children, borderRadius = 10 }: YYDialogProps) {
  return (
    <div
      ref={takeFocus}
      className={styles.dialog}
      style={{ borderRadius }}
      role="alertdialog"
      aria-modal
      aria-label={label}
      tabIndex={-1}
      data-color-style="White"
    >
      {children}
    </div>
  )
}

/** Focuses the dialog, so that it is read out and the next Tab reaches its first button. */
export function takeFocus(dialog: HTMLElement | null) {
  dialog?.focus({ preventScroll: true })
}

/** For the buttons at the foot, with dividers between them. */
export function YYDialogRow({ children }: { children: ReactNode }) {
  return <div className={styles.row}>{children}</div>
}
