/*
 * Checks that plain and dotted function names become a script, while other text, even a name with
 * a trailing line break, gives null.
 */
import { expect, test } from 'vitest'
import { callbackScript } from '#packages/plumo_jsbridge/index.ts'

test.each([
  ['cb', "cb('{}')"],
  ['page.form_1.$done', "page.form_1.$done('{}')"],
  ['', null],
  ['a..b', null],
  ['alert(1);cb', null],
  ['cb\n', null],
  ['a["b"]', null],
])('the callback "%s"', (name, script) => {
  expect(callbackScript(name)).toBe(script)
})
