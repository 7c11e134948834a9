/** The store of the file page: the open folders, and changes to their files. */

import type { FileModel } from '#packages/q_debug_tools/contract.ts'
import { listAllDirs, listDirectory } from '#packages/q_debug_tools/src/fileexplorer/file_model.ts'
import { files } from '#platform/files.ts'
import { Notifier } from '#toolkit/notifier.ts'

export interface OpenFolder {
  /** Empty for the list of root folders, which never changes. */
  readonly path: string
  readonly entries: readonly FileModel[]
}

export class FileExplorer {
  /** The path of open folders. The last one is shown. */
  readonly folders = new Notifier<readonly OpenFolder[]>([{ path: '', entries: listAllDirs() }])

  get path(): string {
    return this.folders.value.at(-1)?.path ?? ''
  }

  open({ absolute }: FileModel): Promise<void> {
    this.folders.value = [...this.folders.value, { path: absolute, entries: [] }]
    return this.refresh()
  }

  /** Goes back to the parent folder, as it was when it was listed. */
  leave(): void {
    if (this.path) this.folders.value = this.folders.value.slice(0, -1)
  }

  async refresh(path = this.path): Promise<void> {
    if (!path) return
    this.show(path, await listDirectory(path))
  }

  /** Rejects if the name is invalid or taken. */
  async rename({ absolute, name }: FileModel, newName: string): Promise<void> {
    if (newName === '' || newName === name) return
    if (newName === '.' || newName === '..' || /[/\\]/.test(newName)) {
      throw new Error(`名称无效：${newName}`)
    }
    const parent = absolute.slice(0, absolute.lastIndexOf('/'))
    const target = `${parent}/${newName}`
    if (await files.exists(target)) throw new Error(`已存在：${newName}`)
    await files.rename(absolute, target)
    await this.refresh(parent)
  }

  async delete({ absolute }: FileModel): Promise<void> {
    await files.remove(absolute)
    await this.refresh(absolute.slice(0, absolute.lastIndexOf('/')))
  }

  /** Updates the list of a folder, even if the tester has opened another one meanwhile. */
  private show(path: string, entries: readonly FileModel[]) {
    this.folders.value = this.folders.value.map((folder) =>
      folder.path === path ? { path, entries } : folder,
    )
  }
}
