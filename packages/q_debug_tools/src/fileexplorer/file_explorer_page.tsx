/** The page on which testers browse, rename and delete the app's files. */

import { useState } from 'react'
import type { FileModel } from '#packages/q_debug_tools/contract.ts'
import { FileExplorer } from '#packages/q_debug_tools/src/fileexplorer/file_explorer.ts'
import styles from '#packages/q_debug_tools/src/fileexplorer/file_explorer_page.module.css'
import { showToast, toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import {
  showContextMenuDialog,
  showInputDialog,
} from '#packages/q_debug_tools/src/widgets/tool_dialogs.tsx'
import { ToolIcon } from '#packages/q_debug_tools/src/widgets/tool_icon.tsx'
import { useGestures } from '#toolkit/gestures.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

/**
 * The explorer belongs to the mounted page, so the open folders are forgotten when the page is
 * closed and the next visit begins at the roots.
 */
export default function FileExplorerPage() {
  // The initializer function keeps later renders from building another explorer, which would lose
  // the open folders.
  const [explorer] = useState(() => new FileExplorer())
  const folders = useNotifier(explorer.folders)
  // Its path is empty for the list of roots. That hides the bar and the path line, since there is
  // no parent to return to and nothing to refresh.
  const shown = folders.at(-1)
  return (
    <div className={styles.page}>
      {shown?.path && (
        <div className={styles.bar}>
          <button type="button" onClick={() => explorer.leave()}>
            返回上级
          </button>
          <button type="button" onClick={() => toastFailure(explorer.refresh())}>
            刷新
          </button>
        </div>
      )}
      {/* Parent folders stay mounted, so that they keep their scroll positions. */}
      {folders.map((folder) => (
        <div key={folder.path} className={styles.list} hidden={folder !== shown}>
          <WindowedList items={folder.entries}>
            {(entry) => <FileRow entry={entry} explorer={explorer} />}
          </WindowedList>
        </div>
      ))}
      {shown?.path && <div className={styles.path}>{shown.path}</div>}
    </div>
  )
}

/**
 * A tap opens a folder, and a long press offers the changes. Read-only entries get no long press,
 * which keeps the roots and the folders directly under `/` from being renamed or deleted here.
 */
function FileRow({ entry, explorer }: { entry: FileModel; explorer: FileExplorer }) {
  const { name, type, size, lastModified, readOnly } = entry
  const isFolder = type === 'dir'
  // For a file the condition ends the expression, so a tap on it does nothing.
  const open = () => isFolder && toastFailure(explorer.open(entry))
  // Errors from the chosen action end up here too, such as a new name that is invalid or already
  // taken.
  const showMenu = () => toastFailure(chooseAction(entry, explorer))
  return (
    <button
      ref={useGestures({ longPress: readOnly ? undefined : { onStart: showMenu } })}
      type="button"
      className={styles.row}
      onClick={open}
    >
      <ToolIcon name={isFolder ? 'folder' : 'file'} />
      <span className={styles.texts}>
        <span className={styles.name}>{name}</span>
        {!isFolder && (
          <span className={styles.facts}>
            <span>{megabytes(size)}</span>
            <span>{timeText(lastModified)}</span>
          </span>
        )}
      </span>
    </button>
  )
}

/**
 * Stays pending while the dialogs are open, and rejects if the chosen action fails.
 */
async function chooseAction(entry: FileModel, explorer: FileExplorer): Promise<void> {
  const { name, type } = entry
  const options = type === 'dir' ? ['打开', '重命名', '删除'] : ['重命名', '删除']
  // The choice is compared by label because positions differ: index 0 is 打开 for a folder but 重命名
  // for a file. Without a choice the index becomes -1, which gives undefined, and no branch runs.
  const choice = options[(await showContextMenuDialog(options, name)) ?? -1]
  if (choice === '打开') await explorer.open(entry)
  if (choice === '重命名') {
    // Null means that no name was given. An empty or unchanged name is passed on, and `rename`
    // ignores it.
    const newName = await showInputDialog(`重命名 ${name}`, name)
    if (newName !== null) await explorer.rename(entry, newName)
  }
  if (choice === '删除') {
    // The message must wait for the deletion and the new listing; if either rejects, it is not
    // shown.
    await explorer.delete(entry)
    showToast('删除成功')
  }
}

/**
 * Folders, whose size is null, and empty files get no text. 1572864 bytes give "1.50M", while 5000
 * bytes are rounded to "0.00M".
 */
const megabytes = (size: number | null) => (size ? `${(size / 1024 / 1024).toFixed(2)}M` : '')

/** Formatted like "2026-01-31 17:05:09". */
const timeText = (time: number) => (time > 0 ? new Date(time).toLocaleString('sv-SE') : '')
