import { expect, test } from 'vitest'
import { accountRule, codeRule, phoneRule } from '#app/pages/mine/login/input_rules.ts'

test.each([
  [phoneRule, '', ' 138 0000 0001 ', '13800000001'],
  [phoneRule, '', '\u202d+86 138-0000-0001\u202c', '13800000001'],
  [phoneRule, '', '8613800000001', '13800000001'],
  [phoneRule, '13800000001', '138000000012', '13800000001'],
  [phoneRule, '138', '138a', '138'],
  [accountRule, '', '+86 138 0000 0001', '13800000001'],
  [accountRule, '', ' user1@plumo.example ', 'user1@plumo.example'],
  [accountRule, '138', '138-', '138-'],
  [accountRule, 'a@b', 'a@b@', 'a@b'],
  [accountRule, '', '@', ''],
  [codeRule, '', '246 810', '246810'],
])('%o: after "%s", "%s" becomes "%s"', (rule, before, edited, text) => {
  expect(rule(before, edited)).toBe(text)
})
