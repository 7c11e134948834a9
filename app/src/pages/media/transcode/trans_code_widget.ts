/** Makes files of picked media while the user watches, may cancel, and may try again. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import {
  askAfterTransCodeError,
  openTransformBitrateDialog,
} from '#app/pages/media/transcode/trans_code_dialogs.tsx'
import { TransCodeFailure, transCode } from '#app/pages/media/transcode/trans_code_manager.ts'
import * as QLog from '#app/utils/q_log.ts'
import type { TransCodeType } from '#proto/gen/transcode_pb.js'
import { Notifier } from '#toolkit/notifier.ts'

interface Settings {
  readonly type: TransCodeType
  /** Takes the place in the list of what could not be made. */
  readonly onError?: (index: number) => void
  /** Leaves it to the caller to tell the user of an error. */
  readonly closeOnError?: boolean
}

export type TransCodeResult =
  /** One for each, in their order. */
  | { readonly state: 'success'; readonly transCodeInfoList: readonly CropInfo[] }
  /** Only with `closeOnError`. */
  | { readonly state: 'error' }
  | { readonly state: 'cancel' }

export async function transCodeWithDialogs(
  cropInfoList: readonly CropInfo[],
  settings: Settings,
): Promise<TransCodeResult> {
  for (;;) {
    const made = await transCodeOnce(cropInfoList, settings.type)
    if (!(made instanceof TransCodeFailure)) return made
    QLog.i(`transCode task[${made.index}] error: ${made.message}`, 'TransCodeWidget')
    if (settings.closeOnError) return { state: 'error' }
    settings.onError?.(made.index)
    const retries = !made.isStop && (await askAfterTransCodeError(cropInfoList.length))
    if (!retries) return { state: 'cancel' }
  }
}

async function transCodeOnce(
  cropInfoList: readonly CropInfo[],
  type: TransCodeType,
): Promise<TransCodeResult | TransCodeFailure> {
  const progress = new Notifier(0)
  const silent = new Set<string>()
  const cancelling = new AbortController()
  const dialog = openTransformBitrateDialog(progress, () => cancelling.abort())
  try {
    const transCodeInfoList = await transCode(cropInfoList, type, {
      signal: cancelling.signal,
      onProgress: (share) => {
        progress.value = share
      },
      onSoundLost: (path) => silent.add(path),
    })
    tellOfSilence(silent)
    return { state: 'success', transCodeInfoList }
  } catch (error) {
    if (cancelling.signal.aborted) return { state: 'cancel' }
    return error instanceof TransCodeFailure ? error : new TransCodeFailure(0, error)
  } finally {
    dialog.close()
  }
}

/** Films whose lost sound the user knows of: each new crop makes the file again. */
const toldSilent = new Set<string>()

function tellOfSilence(paths: ReadonlySet<string>): void {
  if ([...paths].every((path) => toldSilent.has(path))) return
  for (const path of paths) toldSilent.add(path)
  showQToast('部分素材的声音无法读取，已静音', { duration: 3500 })
}
