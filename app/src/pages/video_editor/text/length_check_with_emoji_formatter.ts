/** Limits the length of titles and subtitles. */

import type { TextRule } from '#toolkit/text_rules.ts'

/**
 * Refuses edits that make the text too long, instead of cutting it. A stored text that is too long
 * can still be shortened.
 */
export function lengthCheckWithEmoji(limit: number): TextRule {
  return (before, edited) => {
    const length = stringLengthByRunes(edited)
    return length <= limit || length < stringLengthByRunes(before) ? edited : before
  }
}

/** The number of characters. An emoji outside the basic plane counts once. */
export const stringLengthByRunes = (text: string | null | undefined) => [...(text ?? '')].length
