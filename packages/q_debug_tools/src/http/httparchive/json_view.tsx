/** A decoded JSON value as a tree whose objects and lists can be opened and closed. */

import { useMemo, useState } from 'react'
import {
  type JsonLine,
  jsonLines,
  visibleLines,
} from '#packages/q_debug_tools/src/http/httparchive/json_lines.ts'
import styles from '#packages/q_debug_tools/src/http/httparchive/json_view.module.css'
import { copyText } from '#packages/q_debug_tools/src/widgets/copy_text.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

interface JsonViewProps {
  readonly data: unknown
  /** The state of all nodes that the tester has not touched since this has changed. */
  readonly expandAll: boolean
  readonly fontSize: number
}

/** The nodes that the tester has opened or closed, by path. */
const untouched: ReadonlyMap<string, boolean> = new Map()

export function JsonView({ data, expandAll, fontSize }: JsonViewProps) {
  const [{ nodes, default: before }, setTouched] = useState({
    nodes: untouched,
    default: expandAll,
  })
  if (before !== expandAll) setTouched({ nodes: untouched, default: expandAll })
  const lines = useMemo(() => jsonLines(data), [data])
  const isOpen = (path: string) => path === '' || (nodes.get(path) ?? expandAll)
  const toggle = (path: string) =>
    setTouched({ nodes: new Map(nodes).set(path, !isOpen(path)), default: expandAll })
  const shown = useMemo(
    () => visibleLines(lines, ({ path }) => nodes.get(path) ?? expandAll),
    [lines, nodes, expandAll],
  )
  const press = useGestures({
    longPress: {
      onStart({ clientX, clientY }) {
        // Instead of the event's target, for which browsers may choose a button near the finger.
        const line = document.elementFromPoint(clientX, clientY)?.closest('[data-index]')
        const value = shown[Number(line?.getAttribute('data-index') ?? -1)]?.value ?? null
        if (value !== null) copyText(value, 'copy success')
      },
    },
  })
  return (
    <div ref={press} style={{ fontSize }}>
      <WindowedList items={shown}>
        {(line) => <Line line={line} isOpen={isOpen(line.node?.path ?? '')} onToggle={toggle} />}
      </WindowedList>
    </div>
  )
}

interface LineProps {
  readonly line: JsonLine
  readonly isOpen: boolean
  readonly onToggle: (path: string) => void
}

function Line({ line, isOpen, onToggle }: LineProps) {
  const { depth, text, node } = line
  const indent = { paddingLeft: 16 * depth }
  if (!node) {
    return (
      <div className={styles.line} style={indent}>
        {text}
      </div>
    )
  }
  return (
    <button
      type="button"
      className={styles.line}
      style={indent}
      aria-expanded={isOpen}
      onClick={() => onToggle(node.path)}
    >
      <span className={styles.arrow} />
      {isOpen ? text : node.closedText}
    </button>
  )
}
