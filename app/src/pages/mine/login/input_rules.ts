/** What the fields of the login page take, also of what is pasted into them. */

import { accept, allOf, cutText, type TextRule } from '#toolkit/text_rules.ts'

/** Messages and address books put blanks and marks of the writing direction around what they hold. */
const withoutBlanks: TextRule = (_, edited) => edited.replace(/[\s\p{Cf}]/gu, '')

/** Address books write +86 138-0000-0001. */
const plainNumber: TextRule = (_, edited) =>
  edited.replace(/[-()]/g, '').replace(/^(?:\+|00)?86(?=1\d{10}$)/, '')

/** What is no whole phone number may become an e-mail address. */
const plainIfNumber: TextRule = (before, edited) => {
  const number = plainNumber(before, edited)
  return /^1\d{10}$/.test(number) ? number : edited
}

const isPhoneInput = (text: string) => /^\d{0,13}$/.test(text)
/** A phone number or an e-mail address, as far as it has been typed. */
const isAccountInput = (text: string) => isPhoneInput(text) || /^[^ @]+@?[^ @]*$/.test(text)

export const phoneRule = allOf(withoutBlanks, plainNumber, accept(isPhoneInput), cutText(11))
export const accountRule = allOf(withoutBlanks, plainIfNumber, accept(isAccountInput))
export const codeRule = allOf(withoutBlanks, cutText(6))
