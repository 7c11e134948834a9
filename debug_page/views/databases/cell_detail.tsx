/*
 * Shows the whole content of a table cell and lets the tester change it or delete its row. The
 * draft decides the mode: null shows the content, a string shows the editor. On saving,
 * `typedLike` restores the type of a number, `updateCell` writes the value to the row remembered
 * when editing began, and the parent is told to refresh. Without an identifying column, neither
 * editing nor deleting is offered.
 */
import { useState } from 'react'
import { textOfBytes } from '#debug_page/connection/bytes.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { Empty } from '#debug_page/parts/empty.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { copyText, tell } from '#debug_page/parts/notices.tsx'
import { TextEditor } from '#debug_page/parts/text_editor.tsx'
import { TextView } from '#debug_page/parts/text_view.tsx'
import {
  cellText,
  type TablePlace,
  updateCell,
} from '#debug_page/views/databases/database_calls.ts'
import type { DbCell, DbRow } from '#packages/q_debug_tools/contract.ts'

interface CellDetailProps {
  readonly place: TablePlace
  readonly row: DbRow
  readonly column: string
  /**
   * The column that identifies a row; undefined if there is none, so that the cell cannot be
   * changed.
   */
  readonly pk: string | undefined
  readonly onChanged: () => Promise<void>
  readonly onDelete: () => Promise<void>
  readonly onClose: () => void
}

/** The whole content of a cell, which can be edited. */
export function CellDetail(props: CellDetailProps) {
  const { place, row, column, pk, onChanged, onDelete, onClose } = props
  const cell = row[column]
  // An empty string is a draft as well, so the mode must be tested against null.
  const [draft, setDraft] = useState<string | null>(null)
  /** Kept, since another row may be at this position in the list by the time the tester saves. */
  const [edited, setEdited] = useState(row)
  // A blob is a list of bytes. `typeof null` is also 'object', hence the second test.
  const isBlob = typeof cell === 'object' && cell !== null
  // Null if the bytes yield no text; the view and the copy button then fall back to `cellText`.
  const text = isBlob ? textOfBytes(Uint8Array.from(cell)) : cellText(cell)
  const edit = () => {
    // Saving takes the key and the former type from this row, not from the one shown by then.
    setEdited(row)
    // NULL starts as an empty draft, and saving that stores an empty text; NULL itself has its own
    // button.
    setDraft(cell === null ? '' : cellText(cell))
  }
  const save = async (value: DbCell) => {
    // Without a key value the row cannot be named, so nothing is written and the draft stays open.
    if (pk === undefined || edited[pk] === undefined) return
    // If this throws, the lines below are skipped: the draft stays in the editor and the button
    // shows the failure.
    await updateCell(place, { pk, value: edited[pk] }, column, value)
    setDraft(null)
    tell('已保存')
    await onChanged()
  }
  return (
    <section className={layout.lower} aria-label={column}>
      <div className={layout.head}>
        <h2>{column}</h2>
        <span className={layout.space} />
        {draft !== null ? (
          <>
            <Button onPress={() => setDraft(null)}>取消</Button>
            <Button onPress={() => save(null)}>设为 NULL</Button>
            <Button kind="primary" onPress={() => save(typedLike(edited[column], draft))}>
              保存
            </Button>
          </>
        ) : (
          <>
            <Button
              kind="plain"
              icon="copy"
              label="复制"
              onPress={() => copyText(text ?? cellText(cell))}
            />
            {pk !== undefined && (
              <>
                {!isBlob && (
                  <Button icon="edit" onPress={edit}>
                    修改
                  </Button>
                )}
                <Button kind="danger" icon="trash" onPress={onDelete}>
                  删除行
                </Button>
              </>
            )}
          </>
        )}
        <Button kind="plain" icon="close" label="关闭" onPress={onClose} />
      </div>
      {draft !== null ? (
        <TextEditor label={`${column} 的值`} text={draft} onChange={setDraft} />
      ) : text === null ? (
        <Empty>{cellText(cell)}</Empty>
      ) : (
        <TextView text={text} />
      )}
    </section>
  )
}

/** Converts the text back to a number if the cell held one. For other types SQLite converts it. */
function typedLike(before: DbCell | undefined, text: string): DbCell {
  if (typeof before !== 'number' && typeof before !== 'bigint') return text
  // Whole numbers become a BigInt, since a Number is exact only up to 2^53: 9007199254740993 would
  // turn into 9007199254740992.
  if (/^-?\d+$/.test(text)) return BigInt(text)
  // "1.50" becomes 1.5, while "abc" stays a text. Blank text is tested separately, because
  // `Number('')` is 0.
  return text.trim() && Number.isFinite(Number(text)) ? Number(text) : text
}
