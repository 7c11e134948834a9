import { showToast, toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import { clipboard } from '#platform/clipboard.ts'

/** Copies a text, and shows `success` or the reason of a failure. */
export function copyText(text: string, success: string): void {
  toastFailure(clipboard.write(text).then(() => showToast(success)))
}
