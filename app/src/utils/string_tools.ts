/** How many characters a text has; an emoji outside the basic plane counts once. */
export const stringLengthByRunes = (text: string | null | undefined) => [...(text ?? '')].length
