/** Drag and drop: reads what was dropped onto the page. */

import type { AlbumUpload } from '#host/page/album_uploads.ts'

/** All files of a drop. Each folder that was dropped becomes an album with all that is in it. */
export async function droppedFiles({ items }: DataTransfer): Promise<AlbumUpload[]> {
  // Read synchronously: after the event the data are gone.
  const entries = Array.from(items, (item) => item.webkitGetAsEntry()).filter((entry) => !!entry)
  const found = await Promise.all(
    entries.map(async (entry) => {
      const album = entry.isDirectory ? entry.name : ''
      return (await filesIn(entry)).map((file) => ({ file, album }))
    }),
  )
  return found.flat()
}

async function filesIn(entry: FileSystemEntry): Promise<File[]> {
  if (entry.name.startsWith('.')) return []
  if (!isFolder(entry)) {
    return [await new Promise<File>((...settle) => (entry as FileSystemFileEntry).file(...settle))]
  }
  const files: File[] = []
  const reader = entry.createReader()
  for (;;) {
    // The reader returns the entries in batches, and an empty batch at the end.
    const some = await new Promise<FileSystemEntry[]>((...settle) => reader.readEntries(...settle))
    if (some.length === 0) return files
    files.push(...(await Promise.all(some.map(filesIn))).flat())
  }
}

const isFolder = (entry: FileSystemEntry): entry is FileSystemDirectoryEntry => entry.isDirectory
