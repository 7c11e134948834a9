/*
 * Checks the input rules for phone numbers, accounts and codes, each as a function of the text
 * before an edit and the text after it. A row holds the rule, the old text, the edited text and
 * the text that has to remain in the field.
 */
import { expect, test } from 'vitest'
import { accountRule, codeRule, phoneRule } from '#app/pages/mine/login/input_rules.ts'

// Where an edit is refused, the old text comes back: "138a" after "138" stays "138". Text that is
// too long is cut instead, so "2468101" becomes "246810".
test.each([
  [phoneRule, '', ' 138 0000 0001 ', '13800000001'],
  [phoneRule, '', '\u202d+86 138-0000-0001\u202c', '13800000001'],
  [phoneRule, '', '8613800000001', '13800000001'],
  [phoneRule, '13800000001', '138000000012', '13800000001'],
  [phoneRule, '138', '138a', '138'],
  [phoneRule, '', '＋８６　１３８０００００００１', '13800000001'],
  [accountRule, '', '１３８０００００００１', '13800000001'],
  [accountRule, '', '+86 138 0000 0001', '13800000001'],
  [accountRule, '', ' user1@plumo.example ', 'user1@plumo.example'],
  [accountRule, '138', '138-', '138-'],
  [accountRule, 'a@b', 'a@b@', 'a@b'],
  [accountRule, '', '@', ''],
  [codeRule, '', '246 810', '246810'],
  [codeRule, '', '２４６８１０', '246810'],
  [codeRule, '', '【星桥】验证码：246810，5分钟内有效', '246810'],
  [
    codeRule,
    '',
    '10月18日 09:30 验证码 246810 如有疑问请致电 400-820-8820、13800000001，工号 100001',
    '246810',
  ],
  [codeRule, '135790', '135790【星桥】验证码：246810', '246810'],
  [codeRule, '246810', '246810【星桥】验证码：246810，5分钟内有效', '246810'],
  [codeRule, '246810', '【星桥】验证码：246810，5分钟内有效', '246810'],
  [codeRule, '1234', '12a34', '1234'],
  [codeRule, '12', '12【星桥】', '12'],
  [codeRule, '246810', '2468101', '246810'],
])('%o: after "%s", "%s" becomes "%s"', (rule, before, edited, text) => {
  expect(rule(before, edited)).toBe(text)
})
