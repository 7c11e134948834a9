/*
 * Draws the content of a folder as a scrolling list in which only a window of rows exists at a
 * time. The entries are sorted, useRowWindow picks the slice to draw, and the list element is
 * given the height of all entries so that the scrollbar fits the whole folder.
 */
import { useMemo } from 'react'
import { useRowWindow } from '#debug_page/parts/row_window.ts'
import styles from '#debug_page/views/files/file_list.module.css'
import { FileRow, fileRowHeight } from '#debug_page/views/files/file_row.tsx'
import type { FileModel } from '#packages/q_debug_tools/contract.ts'

interface FileListProps {
  readonly files: readonly FileModel[]
  readonly selected: FileModel | null
  readonly onOpen: (file: FileModel) => void
  readonly onChanged: () => Promise<void>
}

/** The content of a folder, which may hold thousands of files. Folders stand first. */
export function FileList({ files, selected, onOpen, onChanged }: FileListProps) {
  // Sorts a copy, leaving the prop untouched, and keeps it while files stays the same, so
  // scrolling does not sort again.
  const items = useMemo(() => files.toSorted(byKindAndName), [files])
  const { scroller, onScroll, shown, start } = useRowWindow({
    items,
    rowHeight: fileRowHeight,
    keyOf: pathOf,
    // The browser's own search finds no other rows: most folders are rendered whole.
    spare: 200,
  })
  // The padding stands in for the rows above the slice: a start of 100 gives 3,200 px.
  return (
    <div ref={scroller} className={styles.scroller} onScroll={onScroll}>
      <ul style={{ height: items.length * fileRowHeight, paddingTop: start * fileRowHeight }}>
        {shown.map((file) => (
          <FileRow
            key={file.absolute}
            file={file}
            isSelected={file.absolute === selected?.absolute}
            onOpen={onOpen}
            onChanged={onChanged}
          />
        ))}
      </ul>
    </div>
  )
}

const pathOf = ({ absolute }: FileModel) => absolute

/**
 * Compares digits as numbers, so 2.jpg comes before 10.jpg.
 */
const names = new Intl.Collator('zh-CN', { numeric: true })

/**
 * 'dir' sorts before 'file'; names decide only within the same type.
 */
const byKindAndName = (a: FileModel, b: FileModel) =>
  a.type.localeCompare(b.type) || names.compare(a.name, b.name)
