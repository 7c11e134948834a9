/** The dialogs shown while the phone makes files from picked media, and after failures. */

import { Fragment } from 'react'

import {
  kDialogOverlay,
  YYDialog,
  YYDialogRow,
} from '#app/components/dialog/vela_custom_dialog.tsx'
import { PMDialogButton, PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMHDivider, PMVDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import styles from '#app/pages/media/transcode/trans_code_dialogs.module.css'
import { mayHelpToRetry, reasonText, shortReason } from '#app/utils/failure_text.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { type Notifier, useNotifier } from '#toolkit/notifier.ts'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

const orange = '#ff7040'
/** The back key does nothing here. */
const stayingOverlay = { ...kDialogOverlay, onBack: () => {} }

/** Shows the progress, from 0 to 1. The caller closes the dialog. */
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

/**
 * A component of its own, so that a step of the progress redraws this line and not the whole
 * dialog.
 */
function Progress({ progress }: { progress: Notifier<number> }) {
  // Truncated rather than rounded: 0.999 shows 99%, and 100% appears only at 1.
  return <p>已经加载 {Math.trunc(useNotifier(progress) * 100)}%</p>
}

/**
 * The answers of the error dialog. `cancel` also stands for a dialog that was closed without a
 * button.
 */
type AfterError = 'cancel' | 'retry' | 'rest'

interface ErrorContext {
  /**
   * Fewer failures than this means that only a part failed, which changes the title. With a single
   * item the reasons carry no count.
   */
  readonly itemCount: number
  /** The number of files that were made, and can be used without the others. */
  readonly restCount: number
}

/** Tells the reasons of the failures, and offers the ways to go on. */
export function askAfterTransCodeError(
  failures: readonly MediaFailure[],
  { itemCount, restCount }: ErrorContext,
): Promise<AfterError> {
  // A full disk rules out going on with the rest, even if some files were made.
  const isFull = failures.includes(MediaFailure.NO_ROOM)
  // The order counts, since the last choice gets the orange button. A failure worth retrying with
  // two files made gives cancel, retry, rest, and `rest` is orange. If neither condition holds,
  // cancel stands alone and is orange itself.
  const choices: readonly (readonly [AfterError, string])[] = [
    ['cancel', getString('vela_all_dialog_cancel')],
    ...(failures.some(mayHelpToRetry) ? ([['retry', getString('vela_mv_retry')]] as const) : []),
    ...(restCount > 0 && !isFull ? ([['rest', '继续导入']] as const) : []),
  ]
  const title = titleFor(failures, itemCount)
  return new Promise((resolve) => {
    const { closed } = overlays.open(({ close }) => {
      const buttons = choices.map(([choice, text], place) => (
        <Fragment key={choice}>
          {place > 0 && <PMVDivider />}
          <PMDialogButton
            height={48}
            title={text}
            color={place === choices.length - 1 ? orange : 'var(--color-text-secondary)'}
            onPressed={() => {
              // Closing first is harmless: the handler of `closed` runs only after this function
              // has ended, and by then the promise is settled with the choice. A later `cancel`
              // has no effect on it.
              close()
              resolve(choice)
            }}
          />
        </Fragment>
      ))
      return (
        <YYDialog label={title} borderRadius={8}>
          <div className={styles.error}>
            <h2>{title}</h2>
            {reasonsFor(failures, itemCount).map((reason) => (
              <p key={reason}>{reason}</p>
            ))}
          </div>
          <PMHDivider />
          <YYDialogRow>{buttons}</YYDialogRow>
        </YYDialog>
      )
    }, stayingOverlay)
    // Counts only where the dialog was closed without a choice.
    unawaited(
      closed.then(() => resolve('cancel')),
      'waiting for a choice',
    )
  })
}

/**
 * One failure among three items gets the title for a partial failure. If the disk is full, that
 * title is skipped however few failed, and the general one at the end is used, because the
 * failures are then not all unknown.
 */
function titleFor(failures: readonly MediaFailure[], itemCount: number): string {
  const isFull = failures.includes(MediaFailure.NO_ROOM)
  if (failures.length < itemCount && !isFull) return getString('vela_mv_transcode_error_title_1')
  const isUnknown = failures.every((failure) => failure === MediaFailure.UNKNOWN)
  return isUnknown ? getString('vela_mv_transcode_error_title') : '素材转码失败'
}

/**
 * Gives one line for each kind of failure, not for each failed item.
 */
function reasonsFor(failures: readonly MediaFailure[], itemCount: number): readonly string[] {
  const { NO_ROOM, UNKNOWN } = MediaFailure
  // A full disk hides all other reasons. Otherwise the set drops repeats and keeps the order in
  // which the kinds first occurred.
  const kinds = failures.includes(NO_ROOM) ? [NO_ROOM] : [...new Set(failures)]
  return kinds.map((kind) => {
    // For two failures of one kind among five items, the line starts with 2个素材, followed by the
    // short reason.
    const count = failures.filter((failure) => failure === kind).length
    const reason = reasonText(kind)
    // Comes before the check of `reason`, so that a single item with an unknown failure gets its
    // own text in any case.
    if (kind === UNKNOWN && itemCount === 1) return getString('vela_mv_transcode_error_1')
    if (!reason) return getString('vela_mv_transcode_error')
    // The full sentence is used where a count would say nothing: for a single item, and for a full
    // disk, which concerns the whole job.
    return itemCount === 1 || kind === NO_ROOM ? reason : `${count}个素材${shortReason(kind)}`
  })
}
