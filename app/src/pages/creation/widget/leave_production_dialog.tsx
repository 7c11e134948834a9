/*
 * Opens a confirmation with two buttons in an overlay and returns at once, so the answer reaches
 * the caller only through the callback. Cancelling closes the overlay and reports nothing.
 */
import {
  kDialogOverlay,
  YYDialog,
  YYDialogRow,
  YYDialogText,
} from '#app/components/dialog/vela_custom_dialog.tsx'
import { PMDialogButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMHDivider, PMVDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { overlays } from '#toolkit/overlays.tsx'

/**
 * Used both as the dialog's label and as its visible text.
 */
const question = '确认退出当前制作进程？'

/** Asks before the page closes, since the uploaded files are lost with it. */
export function askToLeaveProduction(leave: () => void): void {
  overlays.open(
    ({ close }) => (
      <YYDialog label={question}>
        <div style={{ padding: '36px 0' }}>
          <YYDialogText>{question}</YYDialogText>
        </div>
        <PMHDivider />
        <YYDialogRow>
          <PMDialogButton height={48} title="取消" color="#777" onPressed={close} />
          <PMVDivider />
          <PMDialogButton
            height={48}
            title="确认"
            color="var(--color-blue)"
            onPressed={() => {
              // Closing comes first, so an error thrown by the callback can't leave the dialog
              // open over the page.
              close()
              leave()
            }}
          />
        </YYDialogRow>
      </YYDialog>
    ),
    kDialogOverlay,
  )
}
