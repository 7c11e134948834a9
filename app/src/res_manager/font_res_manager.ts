/** Fonts that do not come with the app: each is fetched once and kept on the phone. */

import { createSavePath } from '#packages/plumo_directory/index.ts'
import { files } from '#platform/files.ts'
import { sendHttp } from '#platform/http.ts'

const fonts = new Map<string, Promise<void>>()

/** Ends when text can be drawn in the family. After a failure it can be asked for again. */
export function downloadFont(family: string, url: string): Promise<void> {
  const known = fonts.get(family)
  if (known) return known
  const loading = loadFont(family, url).catch((error) => {
    fonts.delete(family)
    throw error
  })
  fonts.set(family, loading)
  return loading
}

async function loadFont(family: string, url: string): Promise<void> {
  const path = createSavePath('res/font', `${family}.ttf`)
  if (!(await files.exists(path))) await download(url, path)
  const font = new FontFace(family, (await files.read(path)) as BufferSource)
  try {
    document.fonts.add(await font.load())
  } catch (error) {
    await files.remove(path) // or the font would stay broken for ever
    throw error
  }
  console.log('font_res_manager font loaded success')
}

async function download(url: string, path: string): Promise<void> {
  const { status } = await sendHttp({ method: 'GET', url, saveAs: path, maxRedirects: 5 })
  if (status < 200 || status >= 300) throw new Error(`${url} answers ${status}`)
}
