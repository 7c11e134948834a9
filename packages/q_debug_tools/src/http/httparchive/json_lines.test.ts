/*
 * Checks the lines as a tester would see them: a JSON text is parsed, laid out and filtered by
 * which paths are open, then compared row by row. The cases also expect long numbers and "1.0" to
 * keep their digits, and keys like "10" to keep their place.
 */
import { expect, test } from 'vitest'
import { jsonLines, visibleLines } from '#packages/q_debug_tools/src/http/httparchive/json_lines.ts'
import { parsedJson } from '#packages/q_debug_tools/src/http/json_text.ts'

/**
 * Indents by one space per level, so the expected rows show the depth.
 */
const shown = (json: string, isOpen: (path: string) => boolean) =>
  visibleLines(jsonLines(parsedJson(json)), ({ path }) => isOpen(path)).map((line) => {
    // The root has an empty path and so never counts as closed, as in `visibleLines`.
    const isClosed = line.node?.path && !isOpen(line.node.path)
    return ' '.repeat(line.depth) + (isClosed ? line.node?.closedText : line.text)
  })
const open = () => true
const closed = () => false

test.each([
  ['[1, [2, 3], {"a": null}]', closed, ['[', ' :1,', ' :[2, 3],', ' {...}', ' ]']],
  ['[1, [2, 3], {"a": null}]', open, ['[', ' :1,', ' :[2, 3],', ' {', '  a:null,', '  },', ' ]']],
  [
    '{"id": 12345678901234567890, "t": "x", "l": [true], "o": {"b": 1.0}}',
    (path: string) => path === '/"o"',
    ['{', ' id:12345678901234567890,', ' t:"x",', ' l:[...]', ' o:{', '  b:1.0,', '  },', ' },'],
  ],
  [
    '{"b": 1, "10": {"2": 1, "1": "\\"3\\": "}, "9": 1, "10\\"7": 1}',
    open,
    ['{', ' b:1,', ' 10:{', '  2:1,', '  1:""3": ",', '  },', ' 9:1,', ' 10"7:1,', ' },'],
  ],
  ['"text"', closed, ['"text"']],
  ['12.50', closed, ['12.50']],
])('the lines of %s', (json, isOpen, expected) => {
  expect(shown(json, isOpen)).toEqual(expected)
})
