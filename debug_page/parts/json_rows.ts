/** Splits a JSON value into rows, one for each member. */

export interface JsonRow {
  /** The keys and indices from the root. */
  readonly path: string
  readonly depth: number
  /** Null for the root and the last row of a list or an object. */
  readonly name: string | null
  readonly text: string
  readonly kind: 'string' | 'number' | 'word' | 'bracket'
  readonly isOpen: boolean | null
  /** The value that is copied from this row. */
  readonly value: unknown
}

export function jsonRows(root: unknown, closed: ReadonlySet<string>): readonly JsonRow[] {
  const rows: JsonRow[] = []
  const add = (value: unknown, name: string | null, path: string, depth: number) => {
    const row = { path, depth, name, value }
    if (typeof value !== 'object' || value === null) {
      rows.push({ ...row, text: plainText(value), kind: kindOf(value), isOpen: null })
      return
    }
    const members = Object.entries(value)
    const [open, close] = Array.isArray(value) ? ['[', ']'] : ['{', '}']
    if (!members.length || closed.has(path)) {
      const count = members.length ? ` ${members.length} ` : ''
      const isOpen = members.length ? false : null
      rows.push({ ...row, text: `${open}${count}${close}`, kind: 'bracket', isOpen })
      return
    }
    rows.push({ ...row, text: open, kind: 'bracket', isOpen: true })
    for (const [key, member] of members) {
      add(member, key, `${path}/${JSON.stringify(key)}`, depth + 1)
    }
    rows.push({ ...row, path: `${path}/`, name: null, text: close, kind: 'bracket', isOpen: null })
  }
  add(root, null, '', 0)
  return rows
}

const plainText = (value: unknown) =>
  typeof value === 'string' ? JSON.stringify(value) : String(value)

function kindOf(value: unknown): JsonRow['kind'] {
  if (typeof value === 'string') return 'string'
  return typeof value === 'number' || typeof value === 'bigint' ? 'number' : 'word'
}
