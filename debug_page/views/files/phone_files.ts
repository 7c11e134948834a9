/** The calls for the phone's files, which are given by their absolute paths. */

import { get, post, withToken } from '#debug_page/connection/calls.ts'

/** The call that lists a folder or, for an empty path, the root folders. */
export const listPath = (folder: string): string => `/api/file/list?path=${asParameter(folder)}`

export const fileType = (path: string): Promise<{ size: number; mime: string }> =>
  get(`/api/file/type?path=${asParameter(path)}`)

/** The address of a file for elements such as images and videos. It supports ranges. */
export function fileAddress(path: string): string {
  const segments = path.split('/').map(encodeURIComponent)
  return withToken(`/api/file/read/${segments.join('/')}`)
}

/** Lets the browser download a file of any size. A folder becomes an archive. */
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

/** Uploads a file. If there is one with the same name, it is replaced, or both are kept. */
export function uploadFile(folder: string, file: File, replaces: boolean): Promise<unknown> {
  const form = new FormData()
  form.append('file', file)
  return post(`/api/file/upload?path=${asParameter(folder)}&replace=${replaces}`, form)
}

/** Encoded twice, since the server decodes paths twice. */
const asParameter = (path: string) => encodeURIComponent(encodeURIComponent(path))
