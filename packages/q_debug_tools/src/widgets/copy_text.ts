import { showToast, toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import { clipboard } from '#platform/clipboard.ts'

/** Says so once the text is on the clipboard, or why it is not. */
export function copyText(text: string, success: string): void {
  toastFailure(clipboard.write(text).then(() => showToast(success)))
}
