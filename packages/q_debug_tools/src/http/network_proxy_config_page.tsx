import { NetworkDebugger } from '#packages/q_debug_tools/src/http/network_debugger.ts'
import {
  SimpleList,
  SimpleListInputWidget,
  SimpleListToggleWidget,
} from '#packages/q_debug_tools/src/widgets/simple_list.tsx'
import { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

const tools = NetworkDebugger.instance

/** Where the debugging proxy is. What is typed here holds from the next request on. */
export default function NetworkProxyConfigPage() {
  const { ip, port } = useNotifier(tools.proxyAddress)
  return (
    <SimpleList>
      <SimpleListToggleWidget
        title="Enable"
        value={tools.enableProxy}
        onChanged={(isOn) => toastFailure(tools.setEnableProxy(isOn))}
      />
      <SimpleListInputWidget
        title="IP"
        value={ip}
        inputType="url"
        onChanged={(text) => toastFailure(tools.setProxyIp(text))}
      />
      <SimpleListInputWidget
        title="Port"
        value={port}
        inputType="numeric"
        onChanged={(text) => toastFailure(tools.setProxyPort(text))}
      />
    </SimpleList>
  )
}
