/** Answers the app with a text of the tester's own, in place of what the server says. */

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
 * The pattern of a rule for this address. In patterns "?" stands for itself and "**" for anything:
 * the query may differ, as most calls carry the time in theirs.
 */
export function patternOf(url: string): string {
  const [address = '', query] = url.split(/\?(.*)/s)
  const plain = address.replace(/[\\^$+()[\]{}|]/g, '\\$&')
  return query === undefined ? plain : `${plain}?**`
}

/** The rule that holds the tester's own answer for this address. */
export const answerRuleOf = (url: string, all: readonly Rule[]): Rule | undefined =>
  all.find(
    ({ uriPattern, modifyResponse, mapLocal }) =>
      uriPattern === patternOf(url) && (modifyResponse || mapLocal),
  )

export const answerOf = ({ modifyResponse, modifyResponseBody, mapLocalBody }: Rule): string =>
  (modifyResponse ? modifyResponseBody : mapLocalBody) ?? ''

/** Texts that testers have begun, by the captures that they belong to. */
export const answerDrafts = new Map<string, string>()

/** Whether the app will get the text from now on. */
export async function answerWith(
  { url, statusCode }: Pick<Capture, 'url' | 'statusCode'>,
  text: string,
): Promise<boolean> {
  const known = answerRuleOf(url, await readRules())
  // There is nothing to rewrite in a reply that does not come, and the app reads none of an error.
  const isFromPhone = known?.mapLocal || statusCode === null || statusCode >= 400
  const answer = isFromPhone
    ? { mapLocal: true, mapLocalBody: text, modifyResponse: false }
    : { modifyResponse: true, modifyResponseBody: text }
  return putInForce({ uriPattern: patternOf(url), ...known, ...answer }, url)
}

/** Switches a rule on, so that it acts on the next request to this address. */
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
  // Rules act on captured requests alone.
  if (!captureState.get()?.enable) await capture(true)
  return true
}
