/** Cuts SQL text at the semicolons between statements, not at those in texts, names and comments. */

const parts =
  /'(?:[^']|'')*(?:'|$)|"(?:[^"]|"")*(?:"|$)|`(?:[^`]|``)*(?:`|$)|\[[^\]]*(?:\]|$)|--[^\n]*|\/\*[\s\S]*?(?:\*\/|$)|;|[^'"`[\-/;]+|[\s\S]/g
const commentsAndSpace = /^(?:\s+|--[^\n]*|\/\*[\s\S]*?(?:\*\/|$))*/

/** The pieces stay as they are; those without a statement are left out. */
export function splitSql(sql: string): string[] {
  const pieces = ['']
  for (const [part] of sql.matchAll(parts)) {
    if (part === ';') pieces.push('')
    else pieces.push(pieces.pop() + part)
  }
  return pieces.filter((piece) => firstWord(piece) !== '')
}

/** In capitals; a comment may stand before it. */
export function firstWord(statement: string): string {
  const [word = ''] = statement.replace(commentsAndSpace, '').match(/^\w+|^\S/) ?? []
  return word.toUpperCase()
}
