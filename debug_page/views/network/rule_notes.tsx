/*
 * Explains how rules relate to one captured request, in up to two notes. The first concerns the
 * rule recorded in the capture, the second the URL's own answer rule if that is a different one.
 * Both notes share one sentence about the future and one switch, which draw on the current rules,
 * the capture state and the rule that the phone reports as first for this URL.
 */
import { useEffect, useState } from 'react'
import { useValue } from '#debug_page/connection/value.ts'
import layout from '#debug_page/parts/layout.module.css'
import { Switch } from '#debug_page/parts/switch.tsx'
import { answerRuleOf, putInForce } from '#debug_page/views/network/answer.ts'
import {
  captureState,
  hasNoReply,
  type Rule,
  rules,
  rulesFor,
  saveRule,
} from '#debug_page/views/network/captures.ts'
import { effectsOf } from '#debug_page/views/network/rule_list.tsx'
import styles from '#debug_page/views/network/rule_notes.module.css'
import type { Capture } from '#packages/q_debug_tools/contract.ts'

/** The rule that was applied to this request, and the one that the next request will meet. */
export function RuleNotes({ capture }: { capture: Capture }) {
  const { url, hookConfig } = capture
  const all = useValue(rules)
  const isCapturing = useValue(captureState)?.enable ?? false
  const next = useNextRule(url, all)
  const own = answerRuleOf(url, all)
  // Falsy without a recorded rule, and null as well if that rule has since been deleted. Otherwise
  // this is the rule as it is now, which may differ from the recorded hookConfig.
  const applied = hookConfig && (all.find(({ id }) => id === hookConfig.id) ?? null)

  // The order matters: a disabled rule is reported as such even when capturing is off or another
  // rule comes first.
  const prospect = (rule: Rule) => {
    if (!rule.enable) return '已停用'
    if (!isCapturing) return '抓包打开时生效'
    if (next && next.id !== rule.id) return `规则 #${next.id} 排在前面，先生效`
    return '对下一次请求生效'
  }
  // Switching on needs the URL, since putInForce works for one address. Switching off only stores
  // the flag.
  const toggle = (rule: Rule) => (
    <Switch
      isOn={rule.enable ?? false}
      onChange={(enable) => (enable ? putInForce(rule, url) : saveRule({ ...rule, enable }))}
    >
      {rule.id === own?.id ? '自定应答' : `规则 #${rule.id}`}
    </Switch>
  )
  return (
    <>
      {hookConfig && (
        <div className={styles.note}>
          <span>
            规则 #{hookConfig.id}
            {hookConfig.modifyResponse && hasNoReply(capture)
              ? ` 没有响应可以改写${applied?.mapLocal ? '' : '；点“改写”，就由手机应答'}`
              : ` 作用于这次请求：${effectsOf(hookConfig)}`}
            <span className={layout.quiet}>　{applied ? prospect(applied) : '已删除'}</span>
          </span>
          {applied && toggle(applied)}
        </div>
      )}
      {own && own.id !== hookConfig?.id && (
        <div className={styles.note}>
          <span>
            这个网址有自定的应答
            <span className={layout.quiet}>　{prospect(own)}</span>
          </span>
          {toggle(own)}
        </div>
      )}
    </>
  )
}

/** The rule for the next request. The phone decides, since only it can match the patterns. */
function useNextRule(url: string, all: readonly Rule[]): Rule | null {
  const [next, setNext] = useState<Rule | null>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the rules decide the answer
  useEffect(() => {
    // Marks this run as the latest one. A reply that arrives after the URL or the rules have
    // changed is dropped, so it cannot overwrite a newer one.
    let isCurrent = true
    // An empty list gives null through the default value. A failed call leaves the previous rule
    // in place.
    rulesFor(url)
      .then(([first = null]) => isCurrent && setNext(first))
      .catch(() => {})
    return () => {
      isCurrent = false
    }
  }, [url, all])
  return next
}
