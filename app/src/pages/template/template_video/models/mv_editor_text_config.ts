/** Reads the editable texts of a template from its web page. */

import { colorFromHex } from '#app/utils/hex_color_trans.ts'
import * as QLog from '#app/utils/q_log.ts'
import { files } from '#platform/files.ts'
import { int, type JsonMap, mapOf, text } from '#toolkit/json_reader.ts'
import { md5Hex } from '#toolkit/md5_hex.ts'

const tag = 'MvEditorTextConfig'

/** Colours are ARGB, lengths pixels of the template's frame. */
export type MvEditorTextInfo = Readonly<ReturnType<typeof readTextInfo>> & {
  /** The address of the font. */
  readonly fontUrl: string | undefined
}

const readTextInfo = (map: JsonMap) => ({
  id: text(map, 'id') ?? '',
  content: text(map, 'content') ?? '',
  textAlign: text(map, 'textAlign') === 'center' ? ('center' as const) : ('left' as const),
  /** The size of the text's picture. */
  width: int(map, 'w') ?? 0,
  height: int(map, 'h') ?? 0,
  /** The template's number for the font. */
  fontFamily: `f-${int(map, 'fontFamily') ?? ''}`,
  fontSize: int(map, 'fontSize') ?? 0,
  color: colorIn(map, 'color'),
  strokeColor: colorIn(map, 'strokeColor'),
  /** Up to 5. */
  strokeLine: int(map, 'strokeLine') ?? 0,
  shadow: {
    color: colorIn(map, 'shadowColor'),
    dx: int(map, 'shadowOffsetX') ?? 0,
    dy: int(map, 'shadowOffsetY') ?? 0,
    blur: int(map, 'shadowRadius') ?? 0,
  },
})

/** One that cannot be read counts as missing: the template's other texts do not depend on it. */
function colorIn(map: JsonMap, key: string): number {
  const hex = text(map, key)
  try {
    return colorFromHex(hex)
  } catch (error) {
    QLog.w(`MV : ${error}`, tag)
    return colorFromHex(null)
  }
}

/** The template's texts. Many have none, and a page that cannot be read counts as one of those. */
export async function loadTextInfos(folder: string): Promise<readonly MvEditorTextInfo[]> {
  const path = `${folder}/index.html`
  if (!(await files.exists(path))) return []
  try {
    return textInfosIn(await files.readText(path))
  } catch (error) {
    QLog.w(`MV : ${error}`, tag)
    return []
  }
}

/** Finds statements in the page's script. Brackets within quotation marks belong to a text. */
const statements = {
  fontsPath: /fontsPath\s*=\s*(\{[^{}]*\})/,
  config: /config\s*=\s*(\[(?:"(?:\\.|[^"\\])*"|[^[\]"])*\])/,
}

function textInfosIn(page: string): readonly MvEditorTextInfo[] {
  const [, fontsPath = '{}'] = page.match(statements.fontsPath) ?? []
  const [, config = '[]'] = page.match(statements.config) ?? []
  // The addresses are written as in a style sheet: 'url("https://…")'.
  const fonts = mapOf(JSON.parse(fontsPath.replace(/'url\(("h[^"]*")\)'/g, '$1')))
  const elements: readonly unknown[] = JSON.parse(config)
  return elements.map((element) => {
    const info = readTextInfo(mapOf(element))
    const fontUrl = text(fonts, info.fontFamily) ?? undefined
    if (!fontUrl) return { ...info, fontUrl }
    // Another template may use the same number for another font.
    const fontFamily = `${info.fontFamily}_${md5Hex(fontUrl)}`
    return { ...info, fontFamily, fontUrl }
  })
}
