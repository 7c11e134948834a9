/*
 * Draws one entry of a folder with its size, its date and the commands for it. Renaming and
 * deleting follow the same path: ask the user, change the file on the phone, then await onChanged
 * so that the owner can read the folder again. A dismissed question ends the command before any
 * request.
 */
import { memo } from 'react'
import { dateText, sizeText } from '#debug_page/parts/amounts.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { ask, confirmed } from '#debug_page/parts/dialog.tsx'
import { Icon } from '#debug_page/parts/icon.tsx'
import layout from '#debug_page/parts/layout.module.css'
import styles from '#debug_page/views/files/file_row.module.css'
import { deleteFile, download, renameFile } from '#debug_page/views/files/phone_files.ts'
import type { FileModel } from '#packages/q_debug_tools/contract.ts'

interface FileRowProps {
  readonly file: FileModel
  readonly isSelected: boolean
  /**
   * This and onChanged should stay the same functions between renders of the owner; a new one
   * makes the memoized row render again.
   */
  readonly onOpen: (file: FileModel) => void
  readonly onChanged: () => Promise<void>
}

/**
 * In pixels. FileList computes its scroll height and padding from the same number, so the style of
 * a row must not make it taller.
 */
export const fileRowHeight = 32

/** Rendered again only when it changes, since there are many rows. */
export const FileRow = memo(function FileRow(props: FileRowProps) {
  const { file, isSelected, onOpen, onChanged } = props
  const { name, type, absolute, size, lastModified, readOnly } = file
  const rename = async () => {
    const answer = await ask({ title: '重命名', field: name, choices: ['重命名'] })
    // Undefined after a dismissed dialog, which the next line treats like an empty or unchanged
    // name.
    const text = answer?.text.trim()
    if (!text || text === name) return
    // A slash would turn the new name into a path through another folder.
    if (text.includes('/')) throw new Error('名字里不能有“/”')
    // Keeps the folder with its last slash: for /a/b.txt and the answer c.txt, the slice is /a/
    // and the target /a/c.txt.
    await renameFile(absolute, absolute.slice(0, absolute.lastIndexOf('/') + 1) + text)
    await onChanged()
  }
  const remove = async () => {
    const isFolder = type === 'dir'
    const title = isFolder ? '删除文件夹和里面的所有内容？' : '删除文件？'
    if (!(await confirmed(title, '删除', absolute))) return
    await deleteFile(absolute)
    await onChanged()
  }
  // A size of 0 is still shown and only null is left blank, whereas a date of 0 is left blank too.
  return (
    <li className={styles.row} style={{ height: fileRowHeight }} data-selected={isSelected}>
      <button type="button" className={styles.name} onClick={() => onOpen(file)} title={name}>
        <Icon name={type === 'dir' ? 'folder' : 'file'} />
        <span className={layout.ellipsis}>{name}</span>
      </button>
      <span className={styles.fact}>{size === null ? '' : sizeText(size)}</span>
      <span className={styles.fact}>{lastModified ? dateText(lastModified) : ''}</span>
      <span className={styles.commands}>
        <Button
          kind="plain"
          icon="download"
          label={`下载 ${name}`}
          onPress={() => download(absolute)}
        />
        {!readOnly && (
          <>
            <Button kind="plain" icon="edit" label={`重命名 ${name}`} onPress={rename} />
            <Button kind="plain" icon="trash" label={`删除 ${name}`} onPress={remove} />
          </>
        )}
      </span>
    </li>
  )
})
