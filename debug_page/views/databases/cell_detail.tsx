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
  /** Undefined where a row cannot be named, and so not be changed. */
  readonly pk: string | undefined
  readonly onChanged: () => Promise<void>
  readonly onDelete: () => Promise<void>
  readonly onClose: () => void
}

/** The whole of what one cell holds. */
export function CellDetail(props: CellDetailProps) {
  const { place, row, column, pk, onChanged, onDelete, onClose } = props
  const cell = row[column]
  const [draft, setDraft] = useState<string | null>(null)
  /** Another row may take its place in the list while the tester types. */
  const [edited, setEdited] = useState(row)
  const isBlob = typeof cell === 'object' && cell !== null
  const text = isBlob ? textOfBytes(Uint8Array.from(cell)) : cellText(cell)
  const edit = () => {
    setEdited(row)
    setDraft(cell === null ? '' : cellText(cell))
  }
  const save = async (value: DbCell) => {
    if (pk === undefined || edited[pk] === undefined) return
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

/** A number stays one where the text still is a number; SQLite sees to the rest by the column. */
function typedLike(before: DbCell | undefined, text: string): DbCell {
  if (typeof before !== 'number' && typeof before !== 'bigint') return text
  if (/^-?\d+$/.test(text)) return BigInt(text)
  return text.trim() && Number.isFinite(Number(text)) ? Number(text) : text
}
