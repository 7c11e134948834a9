import { showAlertDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { reasonText } from '#app/utils/failure_text.ts'
import { failureOf } from '#platform/media_failure.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

/** Tells the user that photos or clips cannot be used, or that the phone has no room for them. */
export function showBrokenMediaNotice(error?: unknown): void {
  const isFull = failureOf(error) === MediaFailure.NO_ROOM
  showAlertDialog({
    title: '提示',
    content: (isFull && reasonText(MediaFailure.NO_ROOM)) || '导入的素材有误，请确认后再导入',
    rightTitle: '确定',
  })
}
