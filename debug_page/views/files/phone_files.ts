/** The phone's files, by their whole paths. */

import { get, post, withToken } from '#debug_page/connection/calls.ts'

/** Without a folder, where looking begins. */
export const listPath = (folder: string): string => `/api/file/list?path=${asParameter(folder)}`

export const fileType = (path: string): Promise<{ size: number; mime: string }> =>
  get(`/api/file/type?path=${asParameter(path)}`)

/** Where elements of the page find the file, in whole or in part. */
export function fileAddress(path: string): string {
  const segments = path.split('/').map(encodeURIComponent)
  return withToken(`/api/file/read/${segments.join('/')}`)
}

/** The browser saves it by itself, however large it is; a folder comes as an archive. */
export function download(path: string): void {
  const link = document.createElement('a')
  link.href = withToken(`/api/file/download?path=${asParameter(path)}`)
  link.download = ''
  link.click()
}

export const deleteFile = (path: string): Promise<unknown> => post('/api/file/delete', { path })

export const renameFile = (path: string, newPath: string): Promise<unknown> =>
  post('/api/file/rename', { path, newPath })

export const saveText = (path: string, text: string): Promise<unknown> =>
  post(`/api/file/save?path=${asParameter(path)}`, text)

/** A file of the same name is replaced, or both are kept. */
export function uploadFile(folder: string, file: File, replaces: boolean): Promise<unknown> {
  const form = new FormData()
  form.append('file', file)
  return post(`/api/file/upload?path=${asParameter(folder)}&replace=${replaces}`, form)
}

/** The server decodes paths twice. */
const asParameter = (path: string) => encodeURIComponent(encodeURIComponent(path))
