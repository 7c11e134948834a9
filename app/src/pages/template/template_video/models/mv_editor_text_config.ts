/** The texts of a template that the user may change, as the template's own page describes them. */

import { colorFromHex } from '#app/utils/hex_color_trans.ts'
import * as QLog from '#app/utils/q_log.ts'
import { files } from '#platform/files.ts'
import { int, type JsonMap, mapOf, text } from '#toolkit/json_reader.ts'
import { md5Hex } from '#toolkit/md5_hex.ts'

/** Colours are ARGB, lengths pixels of the template's frame. */
export type MvEditorTextInfo = Readonly<ReturnType<typeof readTextInfo>> & {
  /** Where its font can be fetched. */
  readonly fontUrl: string | undefined
}

const readTextInfo = (map: JsonMap) => ({
  id: text(map, 'id') ?? '',
  content: text(map, 'content') ?? '',
  textAlign: text(map, 'textAlign') === 'center' ? ('center' as const) : ('left' as const),
  /** Of the picture that shows it. */
  width: int(map, 'w') ?? 0,
  height: int(map, 'h') ?? 0,
  /** The template numbers its fonts. */
  fontFamily: `f-${int(map, 'fontFamily') ?? ''}`,
  fontSize: int(map, 'fontSize') ?? 0,
  color: colorFromHex(text(map, 'color')),
  strokeColor: colorFromHex(text(map, 'strokeColor')),
  /** Up to 5. */
  strokeLine: int(map, 'strokeLine') ?? 0,
  shadow: {
    color: colorFromHex(text(map, 'shadowColor')),
    dx: int(map, 'shadowOffsetX') ?? 0,
    dy: int(map, 'shadowOffsetY') ?? 0,
    blur: int(map, 'shadowRadius') ?? 0,
  },
})

/** Many templates have none. A page that cannot be read counts as one without texts. */
export async function loadTextInfos(folder: string): Promise<readonly MvEditorTextInfo[]> {
  const path = `${folder}/index.html`
  if (!(await files.exists(path))) return []
  try {
    return textInfosIn(await files.readText(path))
  } catch (error) {
    QLog.w(`MV : ${error}`, 'MvEditorTextConfig')
    return []
  }
}

/** Signs within quotation marks are text, also brackets. */
const statements = {
  fontsPath: /fontsPath\s*=\s*(\{[^{}]*\})/,
  config: /config\s*=\s*(\[(?:"(?:\\.|[^"\\])*"|[^[\]"])*\])/,
}

function textInfosIn(page: string): readonly MvEditorTextInfo[] {
  const [, fontsPath = '{}'] = page.match(statements.fontsPath) ?? []
  const [, config = '[]'] = page.match(statements.config) ?? []
  // Each address is written for a style sheet: 'url("https://…")'.
  const fonts = mapOf(JSON.parse(fontsPath.replace(/'url\(("h[^"]*")\)'/g, '$1')))
  const elements: readonly unknown[] = JSON.parse(config)
  return elements.map((element) => {
    const info = readTextInfo(mapOf(element))
    const fontUrl = text(fonts, info.fontFamily) ?? undefined
    if (!fontUrl) return { ...info, fontUrl }
    // Another template may give the same number to another font.
    const fontFamily = `${info.fontFamily}_${md5Hex(fontUrl)}`
    return { ...info, fontFamily, fontUrl }
  })
}
