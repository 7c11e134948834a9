/** Makes rules that answer the app's requests with a text by the tester. */

import { confirmed } from '#debug_page/parts/dialog.tsx'
import {
  capture,
  captureState,
  type Rule,
  readRules,
  rulesFor,
  saveRule,
} from '#debug_page/views/network/captures.ts'
import type { Capture } from '#packages/q_debug_tools/contract.ts'

/**
 * Makes the pattern of a rule for this address. In patterns "?" stands for itself and "**" for
 * anything. The query may differ, since most calls contain the time there.
 */
export function patternOf(url: string): string {
  const [address = '', query] = url.split(/\?(.*)/s)
  const plain = address.replace(/[\\^$+()[\]{}|]/g, '\\$&')
  return query === undefined ? plain : `${plain}?**`
}

/** The rule with the tester's answer for this address. */
export const answerRuleOf = (url: string, all: readonly Rule[]): Rule | undefined =>
  all.find(
    ({ uriPattern, modifyResponse, mapLocal }) =>
      uriPattern === patternOf(url) && (modifyResponse || mapLocal),
  )

export const answerOf = ({ modifyResponse, modifyResponseBody, mapLocalBody }: Rule): string =>
  (modifyResponse ? modifyResponseBody : mapLocalBody) ?? ''

/** The texts that testers have not saved yet, by the ids of the captures. */
export const answerDrafts = new Map<string, string>()

/** Saves the answer in a rule. Returns false if the tester cancels. */
export async function answerWith(
  { url, statusCode }: Pick<Capture, 'url' | 'statusCode'>,
  text: string,
): Promise<boolean> {
  const known = answerRuleOf(url, await readRules())
  // Without a reply there is nothing to rewrite, and the app ignores the bodies of errors.
  const isFromPhone = known?.mapLocal || statusCode === null || statusCode >= 400
  const answer = isFromPhone
    ? { mapLocal: true, mapLocalBody: text, modifyResponse: false }
    : { modifyResponse: true, modifyResponseBody: text }
  return putInForce({ uriPattern: patternOf(url), ...known, ...answer }, url)
}

/** Enables a rule for this address, and disables others before it if the tester agrees. */
export async function putInForce(rule: Partial<Rule>, url: string): Promise<boolean> {
  const { id = Number.POSITIVE_INFINITY } = rule
  const earlier = (await rulesFor(url)).filter((other) => other.id < id)
  if (earlier.length > 0) {
    const names = earlier.map((other) => `#${other.id}（${other.uriPattern}）`).join('、')
    const reason = `规则 ${names} 排在前面，先对这个请求生效。`
    if (!(await confirmed('停用先生效的规则？', '停用并应答', reason))) return false
    for (const other of earlier) await saveRule({ ...other, enable: false })
  }
  await saveRule({ ...rule, enable: true })
  // Rules only apply to captured requests.
  if (!captureState.get()?.enable) await capture(true)
  return true
}
