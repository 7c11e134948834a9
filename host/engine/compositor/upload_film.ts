/** Brings a finished film to the server that has granted a place for it. */

import { sendHttp } from '#platform/http.ts'

/**
 * `address` is all that the app got for the upload. Gives the token by which the server knows the
 * film from now on.
 */
export async function uploadFilm(
  path: string,
  address: string,
  signal: AbortSignal,
  progress: (share: number) => void,
): Promise<string> {
  if (!/^https?:\/\//.test(address)) throw new Error('there is no address to upload to')
  const { status, body } = await sendHttp(
    { method: 'PUT', url: address, headers: [['content-type', 'video/mp4']], bodyFile: path },
    {
      signal,
      onProgress({ direction, done, total }) {
        if (direction === 'send' && total > 0) progress(done / total)
      },
    },
  )
  if (status < 200 || status > 299) throw new Error(`the server answers with ${status}`)
  const { uploadToken } = JSON.parse(new TextDecoder().decode(body))
  if (typeof uploadToken !== 'string') throw new Error('the server has sent no token')
  return uploadToken
}
