/** The texts of a template that the user may change, as the template's own page describes them. */

import { int, type JsonMap, mapOf, text } from '#app/model/json_reader.ts'
import * as QLog from '#app/utils/q_log.ts'
import { files } from '#platform/files.ts'

export type MvEditorTextInfo = Readonly<ReturnType<typeof readTextInfo>> & {
  /** Where its font can be fetched. */
  readonly fontUrl: string | null
}

/** Colours are "#RRGGBB" or "#AARRGGBB", lengths pixels of the template's frame. */
const readTextInfo = (map: JsonMap) => ({
  id: text(map, 'id'),
  content: text(map, 'content'),
  /** "center", or else on the left. */
  textAlign: text(map, 'textAlign'),
  w: int(map, 'w'),
  h: int(map, 'h'),
  /** The number of one of the template's fonts. */
  fontFamily: int(map, 'fontFamily'),
  fontSize: int(map, 'fontSize'),
  color: text(map, 'color'),
  strokeColor: text(map, 'strokeColor'),
  /** From 0 to 5. */
  strokeLine: int(map, 'strokeLine'),
  shadowColor: text(map, 'shadowColor'),
  shadowOffsetX: int(map, 'shadowOffsetX'),
  shadowOffsetY: int(map, 'shadowOffsetY'),
  shadowRadius: int(map, 'shadowRadius'),
})

export const fontKeyOf = ({ fontFamily }: Pick<MvEditorTextInfo, 'fontFamily'>) =>
  fontFamily === null ? undefined : `f-${fontFamily}`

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
    return { ...info, fontUrl: text(fonts, fontKeyOf(info) ?? '') }
  })
}
