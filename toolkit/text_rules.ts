/** What a text field accepts. Lengths count code points: most emoji are one. */

/** Tells what the field holds after an edit; a refused edit gives back what was there before. */
export type TextRule = (before: string, edited: string) => string

/** Refuses an edit that leads to any other text. */
export function accept(isAllowed: (text: string) => boolean): TextRule {
  return (before, edited) => (isAllowed(edited) ? edited : before)
}

/** Cuts what is pasted to this length. A field that is full takes nothing more. */
export function cutText(limit: number): TextRule {
  return (before, edited) => {
    if ([...edited].length <= limit) return edited
    return [...before].length === limit ? before : beginningOf(edited, limit)
  }
}

/** Cuts no flag and no family in two, which are several code points each. */
function beginningOf(text: string, limit: number): string {
  let length = 0
  for (const { segment, index } of new Intl.Segmenter().segment(text)) {
    length += [...segment].length
    if (length > limit) return text.slice(0, index)
  }
  return text
}

/** Applies the rules in this order. */
export function allOf(...rules: readonly TextRule[]): TextRule {
  return (before, edited) => rules.reduce((text, rule) => rule(before, text), edited)
}
