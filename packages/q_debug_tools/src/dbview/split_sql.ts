/**
 * Splits SQL text at the semicolons between statements, but not at those in strings, names or
 * comments.
 */

const parts =
  /'(?:[^']|'')*(?:'|$)|"(?:[^"]|"")*(?:"|$)|`(?:[^`]|``)*(?:`|$)|\[[^\]]*(?:\]|$)|--[^\n]*|\/\*[\s\S]*?(?:\*\/|$)|;|[^'"`[\-/;]+|[\s\S]/g
const commentsAndSpace = /^(?:\s+|--[^\n]*|\/\*[\s\S]*?(?:\*\/|$))*/

/** A trigger contains statements, and ends with an END of its own. */
const trigger = /^\s*CREATE\s+(?:TEMP\s+|TEMPORARY\s+)?TRIGGER\b/i
const wholeTrigger = /;\s*END\s*$/i

/** Returns the statements as they were written. Parts without a statement are left out. */
export function splitSql(sql: string): string[] {
  const pieces: string[] = []
  let piece = ''
  /** The piece without comments. */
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

/** The first word in capitals, without comments before it. */
export function firstWord(statement: string): string {
  const [word = ''] = statement.replace(commentsAndSpace, '').match(/^\w+|^\S/) ?? []
  return word.toUpperCase()
}
