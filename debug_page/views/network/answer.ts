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

/** The rule with the tester's answer for this address: an enabled one, or else the last. */
export function answerRuleOf(url: string, all: readonly Rule[]): Rule | undefined {
  const pattern = patternOf(url)
  const own = all.filter(
    ({ uriPattern, modifyResponse, mapLocal }) =>
      uriPattern === pattern && (modifyResponse || mapLocal),
  )
  return own.find(({ enable }) => enable) ?? own.at(-1)
}

/** The captures from which the tester has written answers, by the ids of their rules. */
const sources = new Map<number, string>()

/**
 * The rule whose answer the tester edits again: it is enabled, and has made this reply or was
 * written from it. Any other reply is rewritten by a new rule, which keeps the older answers.
 */
export function editedRule(
  { uuid, url, hookConfig }: Capture,
  all: readonly Rule[],
): Rule | undefined {
  const own = answerRuleOf(url, all)
  const isAnswered = own && (own.id === hookConfig?.id || sources.get(own.id) === uuid)
  return own?.enable && isAnswered ? own : undefined
}

export const answerOf = ({ modifyResponse, modifyResponseBody, mapLocalBody }: Rule): string =>
  (modifyResponse ? modifyResponseBody : mapLocalBody) ?? ''

/** The texts that testers have not saved yet, by the ids of the captures. */
export const answerDrafts = new Map<string, string>()

/** Saves the answer in a rule. Returns false if the tester cancels. */
export async function answerWith(capture: Capture, text: string): Promise<boolean> {
  const { uuid, url, statusCode, hookConfig } = capture
  const known = editedRule(capture, await readRules())
  // Without a reply there is nothing to rewrite, and the app ignores the bodies of errors.
  const isFromPhone = (known ?? hookConfig)?.mapLocal || statusCode === null || statusCode >= 400
  const answer = isFromPhone
    ? { mapLocal: true, mapLocalBody: text, modifyResponse: false }
    : { modifyResponse: true, modifyResponseBody: text }
  const id = await putInForce({ uriPattern: patternOf(url), ...known, ...answer }, url)
  if (id === null) return false
  sources.set(id, uuid)
  return true
}

/**
 * Enables a rule for this address, and disables others before it if the tester agrees. Resolves
 * with the id of the rule, or null if the tester cancels.
 */
export async function putInForce(rule: Partial<Rule>, url: string): Promise<number | null> {
  const { id = Number.POSITIVE_INFINITY } = rule
  const earlier = (await rulesFor(url)).filter((other) => other.id < id)
  if (earlier.length > 0) {
    const names = earlier.map((other) => `#${other.id}（${other.uriPattern}）`).join('、')
    const reason = `规则 ${names} 排在前面，先对这个请求生效。`
    if (!(await confirmed('停用先生效的规则？', '停用并应答', reason))) return null
    for (const other of earlier) await saveRule({ ...other, enable: false })
  }
  const saved = await saveRule({ ...rule, enable: true })
  // Rules only apply to captured requests.
  if (!captureState.get()?.enable) await capture(true)
  return saved
}
