/** Brings a finished film to the server that has granted a place for it. */

import { sendHttp } from '#platform/http.ts'

/** The server does not take the film. */
export class UploadRefusal extends Error {
  override readonly name = 'UploadRefusal'

  constructor(
    status: number,
    /** Its reason; empty for none. */
    readonly reason: string,
  ) {
    super(`the server answers ${status} "${reason}"`)
  }
}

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
  const { uploadToken, msg, error_msg } = readReply(body)
  const isTaken = status >= 200 && status <= 299 && typeof uploadToken === 'string'
  if (isTaken) return uploadToken
  throw new UploadRefusal(status, String(msg ?? error_msg ?? ''))
}

/** The reply may be a web page, for example that of a hotel's network. */
function readReply(body: Uint8Array): Readonly<Record<string, unknown>> {
  try {
    return Object(JSON.parse(new TextDecoder().decode(body)))
  } catch {
    return {}
  }
}
