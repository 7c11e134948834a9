import styles from '#app/components/dialog/question_dialog.module.css'
import {
  kDialogOverlay,
  YYDialog,
  YYDialogRow,
} from '#app/components/dialog/vela_custom_dialog.tsx'
import { PMDialogButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMHDivider, PMVDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { overlays } from '#toolkit/overlays.tsx'

interface Question {
  lines: readonly string[]
  confirmTitle: string
  onConfirm?: () => void
  /** The title of the button that only closes the dialog. Without it there is no choice. */
  cancelTitle?: string
}

/** Shows a short text with one or two buttons. The dialog closes before `onConfirm` runs. */
export function showQuestion({ lines, confirmTitle, onConfirm, cancelTitle }: Question): void {
  overlays.open(
    ({ close }) => (
      <YYDialog label={lines.join('')}>
        <div className={styles.text}>
          {lines.map((line) => (
            <p key={line}>{line}</p>
          ))}
        </div>
        <PMHDivider />
        <YYDialogRow>
          {cancelTitle && (
            <>
              <PMDialogButton height={48} title={cancelTitle} color="#777" onPressed={close} />
              <PMVDivider />
            </>
          )}
          <PMDialogButton
            height={48}
            title={confirmTitle}
            color="var(--color-blue)"
            onPressed={() => {
              close()
              onConfirm?.()
            }}
          />
        </YYDialogRow>
      </YYDialog>
    ),
    kDialogOverlay,
  )
}
