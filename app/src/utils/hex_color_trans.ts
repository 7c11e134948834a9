/** Colours as texts of the server and of templates, as numbers of saved projects, and for CSS. */

/** "#RRGGBB" or "#AARRGGBB" as the number 0xAARRGGBB; without a text, transparent black. */
export function colorFromHex(text: string | null | undefined): number {
  const digits = (text || '#00000000').replaceAll('#', '')
  if (!/^[\da-f]+$/i.test(digits)) throw new SyntaxError(`"${text}" is not a colour`)
  return Number.parseInt(digits.length === 6 ? `FF${digits}` : digits, 16) >>> 0
}

export function cssColor(argb: number): string {
  const digits = argb.toString(16).padStart(8, '0')
  return `#${digits.slice(2)}${digits.slice(0, 2)}`
}
