import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { TextRule } from '#toolkit/text_rules.ts'

/** Shows the notice whenever the rule refuses or shortens an edit. */
export const withNotice =
  (rule: TextRule, notice: string): TextRule =>
  (before, edited) => {
    const text = rule(before, edited)
    if (text !== edited) showQToast(notice)
    return text
  }
