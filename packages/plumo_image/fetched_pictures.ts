/**
 * Pictures that come through the phone's HTTP client, past the browser's: debug tools see and change
 * requests only there. It costs more, so it happens only while they want it.
 */

import { forgetPicture, nothing, showMissing } from '#packages/plumo_image/missing_pictures.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { sendHttp } from '#platform/http.ts'

/** A placeholder until the picture has loaded; without any source a browser would draw a frame. */
export const notYet = `${nothing}#notYet`

let isWanted = () => false

/** `when` is asked for each new picture. */
export function fetchPicturesWithPhone(when: () => boolean): void {
  isWanted = when
}

/** Pictures of the app and of the phone are no requests. */
export function goesThroughPhone(url: string): boolean {
  if (!isWanted() || !/^https?:/.test(url)) return false
  const { filesUrl } = deviceInfo()
  return !(filesUrl && url.startsWith(filesUrl))
}

/** Returns the function that cancels it. */
export function showFetched(image: HTMLImageElement, url: string): () => void {
  let request = new AbortController()
  let address = ''
  const load = async () => {
    request.abort()
    request = new AbortController()
    const { signal } = request
    try {
      const reply = await sendHttp({ method: 'GET', url, maxRedirects: 5 }, { signal })
      if (signal.aborted) return
      if (reply.status > 299) throw new Error(`the server answers ${reply.status}`)
      const type = reply.headers.find(([name]) => name.toLowerCase() === 'content-type')?.[1] ?? ''
      URL.revokeObjectURL(address)
      address = URL.createObjectURL(new Blob([new Uint8Array(reply.body)], { type }))
      image.src = address
    } catch {
      if (!signal.aborted) showMissing(image, url, load)
    }
  }
  void load()
  return () => {
    request.abort()
    forgetPicture(image)
    URL.revokeObjectURL(address)
  }
}
