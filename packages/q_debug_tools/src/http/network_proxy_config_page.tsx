/*
 * Renders the form that switches the debugging proxy and edits its address. Apart from the
 * certificate flag, the state lives in the shared debugger instance: the inputs show what its
 * notifier holds, and each edit goes back through a setter whose promise is handed to the failure
 * toast.
 */
import { useEffect, useState } from 'react'
import { NetworkDebugger } from '#packages/q_debug_tools/src/http/network_debugger.ts'
import {
  SimpleList,
  SimpleListInfoWidget,
  SimpleListInputWidget,
  SimpleListToggleWidget,
} from '#packages/q_debug_tools/src/widgets/simple_list.tsx'
import { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

const tools = NetworkDebugger.instance

/** The page for the address of the debugging proxy. It is used from the next request on. */
export default function NetworkProxyConfigPage() {
  const { ip, port } = useNotifier(tools.proxyAddress)
  // Undefined until the check has succeeded, which keeps the certificate row hidden; a failed
  // check leaves it so. The empty dependency list below ties the check to mounting, not to later
  // changes.
  const [hasCertificate, setHasCertificate] = useState<boolean>()
  useEffect(() => toastFailure(tools.hasCertificate().then(setHasCertificate)), [])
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
      {hasCertificate !== undefined && (
        <SimpleListInfoWidget
          title="Certificate"
          value={
            hasCertificate
              ? 'proxy-ca.pem'
              : 'HTTPS 需要把代理的证书 proxy-ca.pem 放进 support 目录'
          }
        />
      )}
    </SimpleList>
  )
}
