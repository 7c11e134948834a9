/*
 * Lists the files of one folder on the phone as pictures and films, and lets the tester open,
 * download or delete them. The list is loaded again after a deletion and whenever the parent
 * raises its count of saved files. The opened file is local state and is shown large in a dialog.
 */
import { useEffect, useState } from 'react'
import { useReply } from '#debug_page/connection/use_reply.ts'
import { dateText, sizeText } from '#debug_page/parts/amounts.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { confirmed, Dialog } from '#debug_page/parts/dialog.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { deleteFile, download, fileAddress, listPath } from '#debug_page/views/files/phone_files.ts'
import styles from '#debug_page/views/screen/screen_view.module.css'
import type { FileModel } from '#packages/q_debug_tools/contract.ts'

/**
 * The name's ending alone decides between a video and an image element; whatever does not end in
 * '.mp4' is treated as a picture.
 */
const isFilm = ({ name }: FileModel) => name.endsWith('.mp4')

/**
 * The pictures and films of the screen, the newest first. Before the first one there is no folder.
 */
export function Recordings({ folder, saved }: { folder: string; saved: number }) {
  const { data, reload } = useReply<{ files: readonly FileModel[] }>(listPath(folder))
  // The count serves only as a signal: going from 1 to 2 loads the list again. At 0 nothing has
  // been saved since the parent was mounted, so no extra load is needed.
  useEffect(() => {
    if (saved) void reload()
  }, [saved, reload])
  // Holds the file itself and not its place in the list, so a reload that adds newer files does
  // not change what the dialog shows.
  const [opened, setOpened] = useState<FileModel | null>(null)
  // The absolute path identifies the file for the call, while the shorter name is only for the
  // question.
  const remove = async ({ absolute, name }: FileModel) => {
    if (!(await confirmed('删除？', '删除', name))) return
    await deleteFile(absolute)
    await reload()
  }
  // Sorts a copy, so the loaded reply keeps its order. Without data the list is empty, and the
  // hint about where files are stored appears.
  const files = data?.files.toSorted((a, b) => b.lastModified - a.lastModified) ?? []
  return (
    <section className={styles.recordings} aria-label="截图和录屏">
      <h2>截图和录屏</h2>
      {!files.length && <p className={layout.quiet}>保存在手机上，可以在这里查看和下载</p>}
      <ul>
        {files.map((file) => (
          <li key={file.absolute}>
            <button type="button" title="打开" onClick={() => setOpened(file)}>
              {isFilm(file) ? (
                <video src={fileAddress(file.absolute)} preload="metadata" muted />
              ) : (
                <img src={fileAddress(file.absolute)} alt={file.name} loading="lazy" />
              )}
            </button>
            <div>
              <div>{isFilm(file) ? '录屏' : '截图'}</div>
              <div className={layout.quiet}>{dateText(file.lastModified)}</div>
              <div className={layout.quiet}>{sizeText(file.size ?? 0)}</div>
            </div>
            <Button
              kind="plain"
              icon="download"
              label={`下载 ${file.name}`}
              onPress={() => download(file.absolute)}
            />
            <Button
              kind="plain"
              icon="trash"
              label={`删除 ${file.name}`}
              onPress={() => remove(file)}
            />
          </li>
        ))}
      </ul>
      {opened && (
        <Dialog title={opened.name} onClose={() => setOpened(null)}>
          {isFilm(opened) ? (
            // biome-ignore lint/a11y/useMediaCaption: nobody speaks in it
            <video className={styles.large} src={fileAddress(opened.absolute)} controls autoPlay />
          ) : (
            <img className={styles.large} src={fileAddress(opened.absolute)} alt={opened.name} />
          )}
        </Dialog>
      )}
    </section>
  )
}
