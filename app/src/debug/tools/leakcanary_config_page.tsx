/*
 * Shows the stored switch as a toggle. A tap writes the preference, and the toggle is bound to the
 * notifier that follows the stored value; a write that fails is handed to toastFailure.
 */
import { LeakcanaryConfig } from '#app/debug/tools/leakcanary_config.ts'
import { SimpleList, SimpleListToggleWidget, toastFailure } from '#packages/q_debug_tools/index.ts'

export default function LeakcanaryConfigPage() {
  const config = LeakcanaryConfig.instance
  return (
    <SimpleList>
      <SimpleListToggleWidget
        title="是否开启 leaking 检测"
        value={config.isChecking}
        onChanged={(isOn) => toastFailure(config.updateLeakingCheckFlag(isOn))}
      />
    </SimpleList>
  )
}
