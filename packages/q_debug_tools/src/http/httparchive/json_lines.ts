/** Formats a decoded JSON value in lines. Those in closed nodes are hidden. */

import { LosslessNumber } from 'lossless-json'
import { toJson } from '#packages/q_debug_tools/src/http/json_text.ts'

export interface JsonLine {
  readonly depth: number
  readonly text: string
  /** The text that is copied from this line; null if there is no key. */
  readonly value: string | null
  /** Set for the first line of an object or a list. */
  readonly node: JsonNode | null
}

export interface JsonNode {
  /** The keys and indices from the root; empty for the root itself. */
  readonly path: string
  readonly closedText: string
  /** The index of its last line. */
  readonly end: number
}

type JsonObject = Readonly<Record<string, unknown>>

/** All lines, including those in closed nodes. */
export function jsonLines(data: unknown): readonly JsonLine[] {
  const lines: JsonLine[] = []

  const addNode = (
    texts: { readonly open: string; readonly closed: string; readonly end: string },
    depth: number,
    path: string,
    addChildren: () => void,
  ) => {
    const first = lines.length
    const header = { depth, text: texts.open, value: null }
    lines.push({ ...header, node: null })
    addChildren()
    lines.push({ depth: depth + 1, text: texts.end, value: null, node: null })
    lines[first] = { ...header, node: { path, closedText: texts.closed, end: lines.length - 1 } }
  }

  const addObject = (key: string | null, map: JsonObject, depth: number, path: string) => {
    const name = key === null ? '' : `${key}:`
    addNode({ open: `${name}{`, closed: `${name}{...}`, end: '},' }, depth, path, () => {
      for (const [member, value] of Object.entries(map)) {
        const place = `${path}/${JSON.stringify(member)}`
        if (isObject(value)) addObject(member, value, depth + 1, place)
        else if (Array.isArray(value)) addList(member, value, depth + 1, place)
        else addValue(member, value, depth + 1)
      }
    })
  }

  const addList = (key: string, list: readonly unknown[], depth: number, path: string) => {
    const name = key && `${key}:`
    addNode({ open: `${name}[`, closed: `${name}[...]`, end: ']' }, depth, path, () => {
      for (const [index, value] of list.entries()) {
        if (isObject(value)) addObject(null, value, depth + 1, `${path}/${index}`)
        else addValue('', value, depth + 1)
      }
    })
  }

  const addValue = (key: string, value: unknown, depth: number) => {
    const text = textOf(value)
    const shown = typeof value === 'string' ? `"${text}"` : text
    lines.push({ depth, text: `${key}:${shown},`, value: key ? text : null, node: null })
  }

  if (isObject(data)) addObject(null, data, 0, '')
  else if (Array.isArray(data)) addList('', data, 0, '')
  else lines.push({ depth: 0, text: toJson(data), value: null, node: null })
  return lines
}

/** The lines outside of closed nodes. The root is always open. */
export function visibleLines(
  lines: readonly JsonLine[],
  isOpen: (node: JsonNode) => boolean,
): readonly JsonLine[] {
  const visible: JsonLine[] = []
  for (let index = 0; index < lines.length; index++) {
    const line = lines[index]
    if (!line) break
    visible.push(line)
    if (line.node?.path && !isOpen(line.node)) index = line.node.end
  }
  return visible
}

const isObject = (value: unknown): value is JsonObject =>
  typeof value === 'object' &&
  value !== null &&
  !Array.isArray(value) &&
  !(value instanceof LosslessNumber)

function textOf(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(textOf).join(', ')}]`
  if (!isObject(value)) return String(value)
  const members = Object.entries(value).map(([key, member]) => `${key}: ${textOf(member)}`)
  return `{${members.join(', ')}}`
}
