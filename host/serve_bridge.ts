/** The host's end of the named channels over which the app's own bridges call. */

import type { HostLink } from '#platform/host_link.ts'
import { MethodChannel, MissingPluginException } from '#platform/method_channel.ts'

type Methods = Readonly<Record<string, (value: unknown) => unknown>>

export function serveBridge(name: string, link: HostLink, methods: Methods): void {
  // Each bridge greets its host before the first call.
  const known = new Map(Object.entries<Methods[string]>({ _connectReady() {}, ...methods }))
  new MethodChannel(name, link).setMethodCallHandler(({ method, arguments: value }) => {
    const call = known.get(method)
    if (!call) throw new MissingPluginException(`"${name}" has no "${method}"`)
    return call(value)
  })
}
