/*
 * Turns a setting's value into text, with lists written as JSON.
 */
import type { Preference } from '#packages/q_debug_tools/contract.ts'

export const preferenceText = ({ value }: Preference): string =>
  Array.isArray(value) ? JSON.stringify(value) : String(value)
