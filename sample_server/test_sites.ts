/** The servers on which new versions are tried. They answer like the product's own, and say so. */

import { parseJson, writeJson } from '#sample_server/json.ts'

export const testApis: Readonly<Record<string, string>> = {
  'api-pre.plumo.example': '预发',
  'api-staging.plumo.example': 'Staging',
  'api-test.plumo.example': '测试',
  'web-test.plumo.example': 'web',
  'web2-test.plumo.example': 'web2',
}

export const testPassports = ['id-staging.plumo.example', 'id-test.plumo.example']

const headings = new Set(['title', 'theme', 'caption'])

/** The same data, with the mark before everything that has a heading. */
export const withMarkedHeadings = (data: object, mark: string): object =>
  parseJson(
    writeJson(data, (key, value) =>
      headings.has(key) && typeof value === 'string' ? `【${mark}】${value}` : value,
    ),
  ) as object
