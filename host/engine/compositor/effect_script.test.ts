/*
 * Checks how a script is read: a strength of 3 is cut to 1, an unknown kind is dropped, and
 * missing numbers become 0.5 and 2.
 */
import { expect, test } from 'vitest'
import { readEffectScript } from '#host/engine/compositor/effect_script.ts'

test('a script gives the effects that are known, within their bounds', () => {
  const script = {
    effects: [
      { kind: 'shake', strength: 3, rate: 8 },
      { kind: 'from the future' },
      { kind: 'snow' },
    ],
  }
  expect(readEffectScript(JSON.stringify(script))).toEqual([
    { kind: 'shake', strength: 1, rate: 8 },
    { kind: 'snow', strength: 0.5, rate: 2 },
  ])
  expect(() => readEffectScript('{}')).toThrow('names no effects')
})
