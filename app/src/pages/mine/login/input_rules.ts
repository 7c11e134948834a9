/** Rules for the fields of the login page. They also apply to pasted text. */

import { accept, allOf, cutText, type TextRule } from '#toolkit/text_rules.ts'

/** Input methods for Chinese may write digits and signs in full width. */
const halfWidth: TextRule = (_, edited) => edited.normalize('NFKC')

/** Removes blanks and direction marks, which copied numbers and codes often contain. */
const withoutBlanks: TextRule = (_, edited) => edited.replace(/[\s\p{Cf}]/gu, '')

/** Removes the country code and punctuation: address books write +86 138-0000-0001. */
const plainNumber: TextRule = (_, edited) =>
  edited.replace(/[-()]/g, '').replace(/^(?:\+|00)?86(?=1\d{10}$)/, '')

/** Cleans complete phone numbers only: any other text may become an e-mail address. */
const plainIfNumber: TextRule = (before, edited) => {
  const number = plainNumber(before, edited)
  return /^1\d{10}$/.test(number) ? number : edited
}

const longestCode = 6

/**
 * Takes digits only. A pasted text message may also tell a time or a phone number: its code is the
 * longest number that fits.
 */
const digitsOfCode: TextRule = (before, edited) => {
  const digits = edited.replace(/\D/g, '')
  const hasWords = /[^-\d\s\p{Cf}]/u.test(edited)
  if (!hasWords || digits === before) return digits
  const isBefore = (number: string) => Number(number === before)
  const [code = before] = (edited.match(/\d+/g) ?? [])
    .filter(({ length }) => length <= longestCode)
    .sort((one, other) => other.length - one.length || isBefore(one) - isBefore(other))
  return code
}

const isPhoneInput = (text: string) => /^\d{0,13}$/.test(text)
/** Whether the text is the beginning of a phone number or an e-mail address. */
const isAccountInput = (text: string) => isPhoneInput(text) || /^[^ @]+@?[^ @]*$/.test(text)

export const phoneRule = allOf(
  halfWidth,
  withoutBlanks,
  plainNumber,
  accept(isPhoneInput),
  cutText(11),
)
export const accountRule = allOf(halfWidth, withoutBlanks, plainIfNumber, accept(isAccountInput))
export const codeRule = allOf(halfWidth, digitsOfCode, cutText(longestCode))
