/** Transcodes picked media under a dialog with progress and a way to cancel, and tells failures. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import {
  askAfterTransCodeError,
  openTransformBitrateDialog,
} from '#app/pages/media/transcode/trans_code_dialogs.tsx'
import {
  type Failures,
  type TransCodeOutcome,
  TransCodeStop,
  transCode,
} from '#app/pages/media/transcode/trans_code_manager.ts'
import * as QLog from '#app/utils/q_log.ts'
import { failureOf } from '#platform/media_failure.ts'
import type { TransCodeType } from '#proto/gen/transcode_pb.js'
import { Notifier } from '#toolkit/notifier.ts'

interface Settings {
  readonly type: TransCodeType
  /** Called with the failures, by the indices of the items. */
  readonly onError?: (failures: Failures) => void
  /** Leaves it to the caller to tell the user of a failure. */
  readonly closeOnError?: boolean
  /** Whether the user may go on without the items that have failed. */
  readonly takesRest?: boolean
}

type TransCodeResult =
  /** One file for each item, in their order; fewer only with `takesRest`. */
  | { readonly state: 'success'; readonly transCodeInfoList: readonly CropInfo[] }
  /** Only with `closeOnError`. */
  | { readonly state: 'error' }
  | { readonly state: 'cancel' }

/** The dialog opens at once, even if the crops are not known yet. Rejects if they fail. */
export async function transCodeWithDialogs(
  cropInfoList: readonly CropInfo[] | Promise<readonly CropInfo[]>,
  { type, onError, closeOnError, takesRest }: Settings,
): Promise<TransCodeResult> {
  for (;;) {
    const outcome = await transCodeOnce(cropInfoList, type)
    if (!outcome) return { state: 'cancel' }
    const { length: itemCount } = await cropInfoList
    const { made, failures, discard } = outcome
    if (failures.size === 0) return { state: 'success', transCodeInfoList: made }
    QLog.i(`transCode errors by item: ${JSON.stringify([...failures])}`, 'TransCodeWidget')
    if (!closeOnError) onError?.(failures)
    const choice = closeOnError
      ? 'cancel'
      : await askAfterTransCodeError([...failures.values()], {
          itemCount,
          restCount: takesRest ? made.length : 0,
        })
    if (choice === 'rest') return { state: 'success', transCodeInfoList: made }
    await discard().catch(() => {}) // the next import clears up, too
    if (choice === 'cancel') return { state: closeOnError ? 'error' : 'cancel' }
  }
}

/** Undefined if the user or the phone has cancelled the job. */
async function transCodeOnce(
  cropInfoList: readonly CropInfo[] | Promise<readonly CropInfo[]>,
  type: TransCodeType,
): Promise<TransCodeOutcome | undefined> {
  const progress = new Notifier(0)
  const silent = new Set<string>()
  const cancelling = new AbortController()
  const dialog = openTransformBitrateDialog(progress, () => cancelling.abort())
  try {
    const outcome = await transCode(cropInfoList, type, {
      signal: cancelling.signal,
      onProgress: (share) => {
        progress.value = share
      },
      onSoundLost: (path) => silent.add(path),
    })
    tellOfSilence(silent)
    return outcome
  } catch (error) {
    if (cancelling.signal.aborted || error instanceof TransCodeStop) return undefined
    QLog.e(`transCode: ${error}`, 'TransCodeWidget')
    return { made: [], failures: new Map([[0, failureOf(error)]]), discard: async () => {} }
  } finally {
    dialog.close()
  }
}

/**
 * The films whose missing sound the user has been told of. Each new crop makes their file again.
 */
const toldSilent = new Set<string>()

function tellOfSilence(paths: ReadonlySet<string>): void {
  if ([...paths].every((path) => toldSilent.has(path))) return
  for (const path of paths) toldSilent.add(path)
  showQToast('部分素材的声音无法读取，已静音', { duration: 3500 })
}
