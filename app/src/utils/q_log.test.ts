/*
 * Collects the printed lines in an array and compares them all at the end. The settings belong to
 * the module, so each `setUp` builds on the one before.
 */
import { expect, test } from 'vitest'
import * as QLog from '#app/utils/q_log.ts'

test('prints every level with its tag, and never fails', () => {
  const lines: string[] = []
  QLog.setUp({ print: (line) => lines.push(line) })
  QLog.v('early')
  QLog.setUp({ tag: 'PLUMO' })
  QLog.v('didChangeAppLifecycleState')
  QLog.w('load defalut album failed: list is null', 'PhotoPickBloc')
  QLog.e(new TypeError('no'))
  // Only "[object Object]" may appear, not the token.
  QLog.d({ passToken: 'secret' })
  QLog.i(undefined)
  // An object without a prototype has no string form; the error is swallowed and no line appears.
  QLog.i(Object.create(null))
  expect(lines).toEqual([
    '[verbose] [###Plumo###] early',
    '[verbose] [PLUMO] didChangeAppLifecycleState',
    '[warn] [PhotoPickBloc] load defalut album failed: list is null',
    '[error] [PLUMO] TypeError: no',
    '[debug] [PLUMO] [object Object]',
    '[info] [PLUMO] null',
  ])
  QLog.setUp({
    print: () => {
      throw new Error('no console')
    },
  })
  expect(() => QLog.e('x')).not.toThrow()
})
