/** The length of titles and subtitles. */

import type { TextRule } from '#toolkit/text_rules.ts'

/**
 * Refuses an edit that makes the text too long, as a whole. A stored text that is longer can still
 * be shortened.
 */
export function lengthCheckWithEmoji(limit: number): TextRule {
  return (before, edited) => {
    const length = stringLengthByRunes(edited)
    return length <= limit || length < stringLengthByRunes(before) ? edited : before
  }
}

/** How many characters a text has; an emoji outside the basic plane counts once. */
export const stringLengthByRunes = (text: string | null | undefined) => [...(text ?? '')].length
