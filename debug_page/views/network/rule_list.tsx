/*
 * Lists the shared rules, with a switch, a button for selecting and one for deleting in each row.
 * The component holds no copy of the rules: edits go out through the save and delete calls, and
 * the rows follow the subscribed value. The summary of effects is exported, so that other views
 * describe a rule in the same words.
 */
import { useValue } from '#debug_page/connection/value.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { confirmed } from '#debug_page/parts/dialog.tsx'
import { Empty } from '#debug_page/parts/empty.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { Switch } from '#debug_page/parts/switch.tsx'
import { deleteRule, type Rule, rules, saveRule } from '#debug_page/views/network/captures.ts'
import styles from '#debug_page/views/network/rule_list.module.css'
import type { HookConfig } from '#packages/q_debug_tools/contract.ts'

interface RuleListProps {
  /**
   * No row is marked for 'new' or null, since neither equals a rule's id.
   */
  readonly selected: number | 'new' | null
  readonly onSelect: (id: number) => void
}

export function RuleList({ selected, onSelect }: RuleListProps) {
  const all = useValue(rules)
  if (!all.length) return <Empty>还没有规则</Empty>
  // The question shows the pattern as well as the number, and nothing is deleted unless it is
  // confirmed.
  const remove = async (rule: Rule) => {
    if (await confirmed(`删除规则 #${rule.id}？`, '删除', rule.uriPattern ?? '')) {
      await deleteRule(rule)
    }
  }
  return (
    <ul className={styles.list}>
      {all.map((rule) => (
        <li key={rule.id} data-selected={rule.id === selected}>
          <Switch isOn={rule.enable ?? false} onChange={(enable) => saveRule({ ...rule, enable })}>
            <span className={layout.quiet}>#{rule.id}</span>
          </Switch>
          <button type="button" className={styles.rule} onClick={() => onSelect(rule.id)}>
            <code className={layout.cutAtStart} title={rule.uriPattern ?? ''}>
              <bdi>{rule.uriPattern || '没有网址'}</bdi>
            </code>
            <span className={layout.quiet}>{effectsOf(rule)}</span>
          </button>
          <Button kind="plain" icon="trash" label="删除规则" onPress={() => remove(rule)} />
        </li>
      ))}
    </ul>
  )
}

export function effectsOf(rule: HookConfig): string {
  // A local answer hides a remote address in the summary: with both set, only '由手机应答' appears. The
  // filter then drops the false, null and undefined entries, so modifyRequest with mapRemote gives
  // '改写请求、转到别的网址'.
  const effects = [
    rule.modifyRequest && '改写请求',
    rule.modifyResponse && '改写响应',
    rule.mapLocal ? '由手机应答' : rule.mapRemote && '转到别的网址',
  ].filter((effect) => typeof effect === 'string')
  return effects.join('、') || '不做改动'
}
