/*
 * Shows a dialog with a tip and a single button that only closes it; the tip is also the dialog's
 * label, so both always read the same.
 */
import {
  kDialogOverlay,
  YYDialog,
  YYDialogRow,
} from '#app/components/dialog/vela_custom_dialog.tsx'
import { PMDialogButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMHDivider } from '#app/components/standard/standard_divider_widget.tsx'
import styles from '#app/pages/template/view/audit_failed_dialog.module.css'
import { getString } from '#app/utils/tovi_localizations.ts'
import { overlays } from '#toolkit/overlays.tsx'

/** Tells the user that photos of the video were rejected. */
export function showAuditFailedDialog(): void {
  const tip = getString('vela_mv_audit_fail_tip')
  // The result of open is dropped and the function returns at once, so a caller cannot wait for
  // the user to confirm.
  overlays.open(
    ({ close }) => (
      <YYDialog label={tip}>
        <p className={styles.tip}>{tip}</p>
        <PMHDivider />
        <YYDialogRow>
          <PMDialogButton
            height={50}
            title={getString('vela_mv_audit_fail_confirm')}
            color="#ff7040"
            onPressed={close}
          />
        </YYDialogRow>
      </YYDialog>
    ),
    kDialogOverlay,
  )
}
