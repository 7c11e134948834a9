import { showAlertDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { reasonText } from '#app/utils/failure_text.ts'
import { failureOf, isPhonesFault } from '#platform/media_failure.ts'

/** Tells the user that photos or clips cannot be used, or what the phone lacks for them. */
export function showBrokenMediaNotice(error?: unknown): void {
  const failure = failureOf(error)
  showAlertDialog({
    title: '提示',
    content: (isPhonesFault(failure) && reasonText(failure)) || '导入的素材有误，请确认后再导入',
    rightTitle: '确定',
  })
}
