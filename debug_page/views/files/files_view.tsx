/*
 * Browses the folders of the phone, with a preview beside the list and uploads by button or by
 * drop. The open folder is held outside the component, and its path decides which listing is
 * requested. Opening a folder clears the selected file, while opening a file only selects it. Both
 * ways of uploading end in the same function, which sends the files one after another and then
 * reads the list again.
 */
import { type DragEvent, useCallback, useRef, useState } from 'react'
import { useReply } from '#debug_page/connection/use_reply.ts'
import { useValue, Value } from '#debug_page/connection/value.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { ask } from '#debug_page/parts/dialog.tsx'
import { Empty, Loaded } from '#debug_page/parts/empty.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { attempt, tell } from '#debug_page/parts/notices.tsx'
import { FileList } from '#debug_page/views/files/file_list.tsx'
import { FilePreview } from '#debug_page/views/files/file_preview.tsx'
import { FolderPath } from '#debug_page/views/files/folder_path.tsx'
import { listPath, uploadFile } from '#debug_page/views/files/phone_files.ts'
import type { FileModel } from '#packages/q_debug_tools/contract.ts'

/** Kept while other tools are shown. Empty for the list of root folders. */
const openFolder = new Value('')

export function FilesView() {
  const folder = useValue(openFolder)
  const list = useReply<{ files: readonly FileModel[] }>(listPath(folder))
  const [selected, setSelected] = useState<FileModel | null>(null)
  const [isUploading, setUploading] = useState(false)
  const picker = useRef<HTMLInputElement>(null)

  // The selected file belongs to the folder being left, so its preview is closed. Having no
  // dependencies, this function stays the same between renders, and so does openFile, which spares
  // the memoized rows a new render.
  const open = useCallback((path: string) => {
    setSelected(null)
    openFolder.set(path)
  }, [])
  const openFile = useCallback(
    (file: FileModel) => (file.type === 'dir' ? open(file.absolute) : setSelected(file)),
    [open],
  )
  // The folder and the listing are those of the render in which the upload began, so opening
  // another folder meanwhile does not redirect the remaining files.
  const upload = async (files: readonly File[]) => {
    setUploading(true)
    // Files go one at a time, so that only one question about a taken name is open at once. An
    // error ends the loop. The steps after it rely on attempt not rejecting: they free the button
    // again and show the files that did arrive.
    await attempt(async () => {
      for (const file of files) await uploadInto(folder, file, list.data?.files ?? [])
    })
    setUploading(false)
    await list.reload()
  }
  const drop = async (event: DragEvent) => {
    // Comes before the check, because the browser would otherwise open a dropped file itself, even
    // where no upload is possible.
    event.preventDefault()
    // The list of root folders has an empty path and so offers no place for a file. The files are
    // copied during the event, as the browser empties dataTransfer afterwards.
    if (folder && !isUploading) await upload([...event.dataTransfer.files])
  }
  return (
    <div className={layout.tool}>
      <div className={layout.bar}>
        <FolderPath folder={folder} onOpen={open} />
        <span className={layout.space} />
        <Button icon="refresh" label="刷新" onPress={list.reload} />
        <Button
          icon="upload"
          isDisabled={!folder || isUploading}
          onPress={() => picker.current?.click()}
        >
          {isUploading ? '正在上传…' : '上传'}
        </Button>
        <input
          ref={picker}
          type="file"
          multiple
          hidden
          aria-label="上传的文件"
          onChange={async ({ target }) => {
            // Copied before the value is cleared, since clearing it also empties the input's file
            // list.
            const files = [...(target.files ?? [])]
            // Without this, the same file could not be chosen twice in a row.
            target.value = ''
            await upload(files)
          }}
        />
      </div>
      <div className={layout.columns}>
        <section
          className={layout.column}
          aria-label="文件夹的内容"
          onDragOver={(event) => event.preventDefault()}
          onDrop={drop}
        >
          <Loaded reply={list}>
            {({ files }) =>
              files.length ? (
                <FileList
                  files={files}
                  selected={selected}
                  onOpen={openFile}
                  onChanged={list.reload}
                />
              ) : (
                <Empty>空文件夹；可以把文件拖进来</Empty>
              )
            }
          </Loaded>
        </section>
        {selected && (
          <FilePreview
            key={selected.absolute}
            file={selected}
            onClose={() => setSelected(null)}
            onSaved={list.reload}
          />
        )}
      </div>
    </div>
  )
}

/**
 * Uploads one file and asks first if its name is taken in the listing, be it by a file or by a
 * folder.
 */
async function uploadInto(folder: string, file: File, there: readonly FileModel[]): Promise<void> {
  let replaces = false
  if (there.some(({ name }) => name === file.name)) {
    const choices = ['两个都保留', '替换']
    const answer = await ask({ title: `已有“${file.name}”`, choices })
    // A dismissed question skips this file only; the caller's loop goes on with the next.
    if (!answer) return
    // Keeping both sends false, the same as for a name that is not taken.
    replaces = answer.choice === '替换'
  }
  await uploadFile(folder, file, replaces)
  tell(`已上传 ${file.name}`)
}
