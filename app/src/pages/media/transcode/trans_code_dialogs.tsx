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
        取消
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
  const title = isSingle ? '此素材码失败，有可能是某些原因导致' : '部分素材转码失败'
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
            <p>
              {isSingle
                ? '失败原因：可能是因为原素材损坏或者不存在，建议重试或者换一个素材'
                : '你可以点击「重试」，重新尝试进行转码，或者更换其他素材'}
            </p>
          </div>
          <PMHDivider />
          <YYDialogRow>
            <PMDialogButton
              height={48}
              title="取消"
              color={isSingle ? orange : 'var(--color-text-secondary)'}
              onPressed={answer(false)}
            />
            {!isSingle && (
              <>
                <PMVDivider />
                <PMDialogButton height={48} title="重试" color={orange} onPressed={answer(true)} />
              </>
            )}
          </YYDialogRow>
        </YYDialog>
      )
    }, stayingOverlay)
  })
}
