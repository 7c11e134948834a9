/** Answers the app with a text of the tester's own, in place of what the server says. */

import { confirmed } from '#debug_page/parts/dialog.tsx'
import {
  type Capture,
  capture,
  captureState,
  type Rule,
  rules,
  saveRule,
} from '#debug_page/views/network/captures.ts'

/**
 * The pattern of a rule for this address. In patterns "?" stands for itself and "**" for anything:
 * the query may differ, as most calls carry the time in theirs.
 */
export function patternOf(url: string): string {
  const [address = '', query] = url.split(/\?(.*)/s)
  const plain = address.replace(/[\\^$+()[\]{}|]/g, '\\$&')
  return query === undefined ? plain : `${plain}?**`
}

export const answerRuleOf = (url: string, all: readonly Rule[]): Rule | undefined =>
  all.find(({ uriPattern }) => uriPattern === patternOf(url))

/** Texts that testers have begun, by the captures that they belong to. */
export const answerDrafts = new Map<string, string>()

/** Whether the app will get the text from now on. */
export async function answerWith({ url, hookConfig }: Capture, text: string): Promise<boolean> {
  const known = answerRuleOf(url, rules.get())
  const first = rules.get().find(({ id, enable }) => id === hookConfig?.id && enable)
  if (first && first.id !== known?.id) {
    const reason = `规则 #${first.id}（${first.uriPattern}）排在前面，先对这个请求生效。`
    if (!(await confirmed('停用先生效的规则？', '停用并应答', reason))) return false
    await saveRule({ ...first, enable: false })
  }
  const answer = { enable: true, modifyResponse: true, modifyResponseBody: text }
  await saveRule(known ? { ...known, ...answer } : { uriPattern: patternOf(url), ...answer })
  // Rules act on captured requests alone.
  if (!captureState.get()?.enable) await capture(true)
  return true
}
