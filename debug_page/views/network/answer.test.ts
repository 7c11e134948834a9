import { expect, test, vi } from 'vitest'
import { urlExpression } from '#packages/q_debug_tools/src/http/httphook/hook_config.ts'

vi.stubGlobal('sessionStorage', { getItem: () => null })
const { patternOf } = await import('#debug_page/views/network/answer.ts')

const api = 'https://api.plumo.example/rest/vistaStudio'

test.each([
  [`${api}/feed/list?qtimestamp=1`, `${api}/feed/list?qtimestamp=2&a=http://b/c`, true],
  [`${api}/feed/list?qtimestamp=1`, `${api}/feed/list/top?qtimestamp=1`, false],
  [`${api}/feed/list`, `${api}/feed/list`, true],
  [`${api}/a(1)+[b].json`, `${api}/a(1)+[b].json`, true],
])('the rule made from %s fits %s: %s', (captured, asked, fits) => {
  expect(urlExpression(patternOf(captured)).test(asked)).toBe(fits)
})
