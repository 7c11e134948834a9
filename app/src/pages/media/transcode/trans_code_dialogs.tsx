/** What the user sees while the phone makes files of picked media, and when it cannot. */

import {
  kDialogOverlay,
  YYDialog,
  YYDialogRow,
} from '#app/components/dialog/vela_custom_dialog.tsx'
import { PMDialogButton, PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMHDivider, PMVDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import styles from '#app/pages/media/transcode/trans_code_dialogs.module.css'
import { getString } from '#app/utils/tovi_localizations.ts'
import { type Notifier, useNotifier } from '#toolkit/notifier.ts'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'

const orange = '#ff7040'
/** The back key does nothing here. */
const stayingOverlay = { ...kDialogOverlay, onBack: () => {} }

/** Shows a share from 0 to 1. The caller closes it. */
export const openTransformBitrateDialog = (
  progress: Notifier<number>,
  onCancel: () => void,
): OverlayHandle =>
  overlays.open(
    <div className={styles.progress} role="dialog" aria-modal aria-label="正在处理素材">
      <PMLoadingWidget color="#fff" strokeWidth={3} />
      <Progress progress={progress} />
      <PMPressButton
        className={styles.cancel}
        backColor="rgb(255 255 255 / 20%)"
        borderRadius={11}
        onPressed={onCancel}
      >
        {getString('vela_mv_cancel')}
      </PMPressButton>
    </div>,
    stayingOverlay,
  )

function Progress({ progress }: { progress: Notifier<number> }) {
  return <p>已经加载 {Math.trunc(useNotifier(progress) * 100)}%</p>
}

/** With several items the user may try again; true if so. */
export function askAfterTransCodeError(itemCount: number): Promise<boolean> {
  const isSingle = itemCount <= 1
  const title = getString(
    isSingle ? 'vela_mv_transcode_error_title' : 'vela_mv_transcode_error_title_1',
  )
  return new Promise((resolve) => {
    overlays.open(({ close }) => {
      const answer = (retry: boolean) => () => {
        close()
        resolve(retry)
      }
      return (
        <YYDialog label={title} borderRadius={8}>
          <div className={styles.error}>
            <h2>{title}</h2>
            <p>{getString(isSingle ? 'vela_mv_transcode_error_1' : 'vela_mv_transcode_error')}</p>
          </div>
          <PMHDivider />
          <YYDialogRow>
            <PMDialogButton
              height={48}
              title={getString('vela_all_dialog_cancel')}
              color={isSingle ? orange : 'var(--color-text-secondary)'}
              onPressed={answer(false)}
            />
            {!isSingle && (
              <>
                <PMVDivider />
                <PMDialogButton
                  height={48}
                  title={getString('vela_mv_retry')}
                  color={orange}
                  onPressed={answer(true)}
                />
              </>
            )}
          </YYDialogRow>
        </YYDialog>
      )
    }, stayingOverlay)
  })
}
