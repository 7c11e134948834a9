/** Cuts SQL text at the semicolons between statements, not at those in texts, names and comments. */

const parts =
  /'(?:[^']|'')*(?:'|$)|"(?:[^"]|"")*(?:"|$)|`(?:[^`]|``)*(?:`|$)|\[[^\]]*(?:\]|$)|--[^\n]*|\/\*[\s\S]*?(?:\*\/|$)|;|[^'"`[\-/;]+|[\s\S]/g
const commentsAndSpace = /^(?:\s+|--[^\n]*|\/\*[\s\S]*?(?:\*\/|$))*/

/** A trigger holds statements of its own, up to an END that stands alone. */
const trigger = /^\s*CREATE\s+(?:TEMP\s+|TEMPORARY\s+)?TRIGGER\b/i
const wholeTrigger = /;\s*END\s*$/i

/** The pieces stay as they are; those without a statement are left out. */
export function splitSql(sql: string): string[] {
  const pieces: string[] = []
  let piece = ''
  /** The same without comments. */
  let code = ''
  for (const [part] of sql.matchAll(parts)) {
    if (part === ';' && (!trigger.test(code) || wholeTrigger.test(code))) {
      pieces.push(piece)
      piece = code = ''
    } else {
      piece += part
      code += /^(?:--|\/\*)/.test(part) ? ' ' : part
    }
  }
  return [...pieces, piece].filter((each) => firstWord(each) !== '')
}

/** In capitals; a comment may stand before it. */
export function firstWord(statement: string): string {
  const [word = ''] = statement.replace(commentsAndSpace, '').match(/^\w+|^\S/) ?? []
  return word.toUpperCase()
}
