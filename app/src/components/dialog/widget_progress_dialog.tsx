/** The modal loading dialog, for work during which the user can do nothing else. */

import styles from '#app/components/dialog/widget_progress_dialog.module.css'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as AssetUtils from '#app/utils/asset_utils.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { overlays } from '#toolkit/overlays.tsx'

/**
 * Runs the work under the loading dialog, which closes when the work ends or fails. Never rejects:
 * a failure is shown to the user, with its reason if that is known, and gives undefined.
 */
export async function underLoadingDialog<T>(
  work: () => T | Promise<T>,
  usualText = '操作失败，请重试',
): Promise<T | undefined> {
  const dialog = overlays.open(<LoadingContent />, {
    barrier: 'rgb(0 0 0 / 54%)',
    closesOnTapBeside: false,
    onBack: () => {},
    duration: 100,
  })
  try {
    return await work()
  } catch (error) {
    QLog.e(error, 'underLoadingDialog')
    showQToast(failureText(error, usualText), { position: 'center' })
    return undefined
  } finally {
    dialog.close()
  }
}

function LoadingContent() {
  return (
    <div className={styles.box} role="progressbar" aria-label="加载中">
      <img src={AssetUtils.img('dialog_loading_img')} alt="" />
    </div>
  )
}
