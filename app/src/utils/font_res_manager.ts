/** Fonts that do not come with the app: each is fetched once and kept on the phone. */

import { createSavePath } from '#packages/plumo_directory/index.ts'
import { files } from '#platform/files.ts'
import { fontFiles } from '#platform/fonts.ts'
import { sendHttp } from '#platform/http.ts'
import { once } from '#platform/once.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** The number of loaded fonts. When it changes, texts must be measured again. */
export const loadedFonts = new Notifier(0)

const fonts = new Map<string, () => Promise<void>>()

/** Resolves when text can be drawn in the family. After a failure it can be called again. */
export function downloadFont(family: string, url: string): Promise<void> {
  const load = fonts.get(family) ?? once(() => loadFont(family, url))
  fonts.set(family, load)
  return load()
}

async function loadFont(family: string, url: string): Promise<void> {
  const path = createSavePath('res/font', `${family}.ttf`)
  if (!(await files.exists(path))) await download(url, path)
  const bytes = await files.read(path)
  const weight = weightOf(bytes)
  const font = new FontFace(family, bytes as BufferSource, { weight: String(weight) })
  try {
    document.fonts.add(await font.load())
    fontFiles.set(family, { path, weight })
    loadedFonts.value += 1
  } catch (error) {
    await files.remove(path) // a broken file would never be replaced
    throw error
  }
  console.log('font_res_manager font loaded success')
}

async function download(url: string, path: string): Promise<void> {
  const { status } = await sendHttp({ method: 'GET', url, saveAs: path, maxRedirects: 5 })
  if (status < 200 || status >= 300) throw new Error(`${url} answers ${status}`)
}

/** The font's weight. Without it the browser takes a bold font for a normal one and thickens it. */
function weightOf(font: Uint8Array): number {
  const header = 12
  const entry = 16
  const view = new DataView(font.buffer, font.byteOffset, font.byteLength)
  for (let at = header; at + entry <= view.byteLength; at += entry) {
    const isMetrics = view.getUint32(at) === 0x4f532f32 // "OS/2"
    const metrics = isMetrics ? view.getUint32(at + 8) : Number.POSITIVE_INFINITY
    if (metrics + 6 <= view.byteLength) return view.getUint16(metrics + 4) || 400
  }
  return 400
}
