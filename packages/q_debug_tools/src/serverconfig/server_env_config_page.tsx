/*
 * Binds a form to the shared server environment. The page keeps no copy of its own: a choice or an
 * edit is written to the preferences, comes back through the two notifiers, and renders the page
 * again.
 */
import { envKeys, ServerEnv } from '#packages/q_debug_tools/src/serverconfig/server_env.ts'
import {
  SimpleList,
  SimpleListInputWidget,
  SimpleListSelectWidget,
} from '#packages/q_debug_tools/src/widgets/simple_list.tsx'
import { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/** The page on which testers choose the servers. The choice applies from the next request on. */
export default function ServerEnvConfigPage() {
  const env = ServerEnv.instance
  const configs = useNotifier(env.configs)
  const index = useNotifier(env.index)
  // Undefined for an index outside the table. The list then falls back to position 0, while the
  // inputs are empty and locked.
  const selected = configs[index]
  return (
    <SimpleList>
      <SimpleListSelectWidget
        title="配置"
        names={configs.map(({ name }) => name)}
        selectedIndex={selected?.id ?? 0}
        onSelected={(chosen) => toastFailure(env.select(chosen))}
      />
      {envKeys.map((key) => (
        <SimpleListInputWidget
          key={key}
          title={key}
          value={selected?.values[key] ?? ''}
          inputType="url"
          editable={selected?.canEdit ?? false}
          onChanged={(text) => toastFailure(env.setEnv(key, text))}
        />
      ))}
    </SimpleList>
  )
}
