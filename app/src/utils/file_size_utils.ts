/**
 * Writes an integer number of bytes with a unit, in steps of 1024, and throws a TypeError for
 * other text.
 */
const units = ['B', 'KB', 'MB', 'GB', 'TB', 'PB']

/** A number of bytes for readers: "512B", "1.50KB", "2MB". */
export function filesize(size: number | bigint | string): string {
  const text = String(size).trim()
  if (!/^[+-]?\d+$/.test(text)) {
    throw new TypeError(`Can not parse the size parameter: "${text}" is not an integer`)
  }
  const bytes = Number(text)
  if (bytes < 1024) return `${bytes}B`
  // Beyond the last unit the number just grows: 2 ** 60 bytes give "1024.00PB".
  const power = units.findLastIndex((_, index) => bytes >= 1024 ** index)
  const whole = bytes % 1024 === 0 && bytes < 2 ** 60
  return (bytes / 1024 ** power).toFixed(whole ? 0 : 2) + units[power]
}
