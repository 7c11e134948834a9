/*
 * Tells what a rule did to a captured request and lets the tester switch that rule. The text comes
 * from the copy in the archive, the switch from the controller's present rules, and only the id
 * joins them.
 */
import type { HookConfig } from '#packages/q_debug_tools/contract.ts'
import styles from '#packages/q_debug_tools/src/http/httparchive/http_archive_detail.module.css'
import { effectsOf } from '#packages/q_debug_tools/src/http/httphook/hook_config.ts'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { Switch } from '#packages/q_debug_tools/src/widgets/switch.tsx'
import { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

const controller = HttpHookController.instance

/** The rule that was applied to a request, in its old state, with a switch for the present rule. */
export function RuleNote({ applied }: { readonly applied: HookConfig }) {
  // Undefined once the rule is deleted; then the text stays and the switch goes. Switching spreads
  // this present rule, so later edits are not undone by the archived copy.
  const rule = useNotifier(controller.configs).find(({ id }) => id === applied.id)
  const title = `规则 #${applied.id}`
  return (
    <div className={styles.rule}>
      <span>
        {title}：{effectsOf(applied)}
      </span>
      {rule && (
        <Switch
          label={title}
          isOn={rule.enable ?? false}
          onChanged={(enable) => toastFailure(controller.update({ ...rule, enable }))}
        />
      )}
    </div>
  )
}
