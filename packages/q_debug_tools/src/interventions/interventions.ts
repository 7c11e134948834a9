/**
 * The list of settings by testers that affect the app's requests. The badge, the panel and the
 * browser's page show it, and can switch each of them off. Some of them survive a restart of the
 * app.
 */

import type { Intervention } from '#packages/q_debug_tools/contract.ts'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { HttpThrottleController } from '#packages/q_debug_tools/src/http/httphook/http_throttle_controller.ts'
import { downRate, upRate } from '#packages/q_debug_tools/src/http/httphook/throttle_config.ts'
import { NetworkDebugger } from '#packages/q_debug_tools/src/http/network_debugger.ts'
import { ServerEnv } from '#packages/q_debug_tools/src/serverconfig/server_env.ts'
import { broadcastJson } from '#packages/q_debug_tools/src/webserver/web_socket_handler.ts'
import { Notifier } from '#toolkit/notifier.ts'

type Name = Intervention['name']

interface Source {
  /** Null while the setting is off. */
  readonly read: () => Omit<Intervention, 'name'> | null
  readonly end: () => unknown
}

const hooks = HttpHookController.instance
const throttling = HttpThrottleController.instance
const network = NetworkDebugger.instance
const servers = ServerEnv.instance

/**
 * The order of the entries is the order of the published list. The Record type makes the compiler
 * demand an entry for each name in the contract.
 */
const sources: Readonly<Record<Name, Source>> = {
  proxy: {
    read() {
      if (!network.enableProxy.value) return null
      const { ip, port } = network.proxyAddress.value
      const isBroken = network.isProxyGone.value
      // Both parts are needed: an IP without a port still gives the placeholder text.
      const address = ip && port ? `${ip}:${port}` : '没有填写地址'
      return {
        label: isBroken ? '代理不通' : '代理',
        title: `网络代理 ${address}${isBroken ? '，连不上，应用没有网络' : ''}`,
        ending: '关闭代理',
        isBroken,
      }
    },
    end: () => network.setEnableProxy(false),
  },
  // Rules and the throttle only apply to captured requests.
  throttle: {
    read() {
      // A falsy rate means no limit in that direction. With up 0 and down 50, the first part is
      // filtered out and the title ends in "下行 50 KB/s".
      const [up, down] = [upRate(throttling.throttle.value), downRate(throttling.throttle.value)]
      if (!hooks.enableHook.value || (!up && !down)) return null
      const limits = [up && `上行 ${up} KB/s`, down && `下行 ${down} KB/s`].filter(Boolean)
      return { label: '限速', title: `限速：${limits.join('，')}`, ending: '不限速' }
    },
    end() {
      // Both rates are read before the first setter runs, and are passed back with the false, so
      // ending the throttle does not hand over zeros in their place.
      const { upKb, downKb } = throttling.throttle.value
      throttling.setLimitUpload(false, upKb)
      throttling.setLimitDownload(false, downKb)
    },
  },
  rules: {
    read() {
      const count = hooks.hookConfigs.filter(({ enable }) => enable).length
      if (!hooks.enableHook.value || !count) return null
      return { label: `规则 ${count}`, title: `${count} 条规则改写请求`, ending: '全部停用' }
    },
    end: () => hooks.disableAll(),
  },
  server: {
    read() {
      const { selected } = servers
      // Id 0 is production, which is no intervention. An index outside the table selects nothing
      // and is treated alike.
      if (!selected || selected.id === 0) return null
      return { label: selected.name, title: `服务器：${selected.name}`, ending: '回到线上' }
    },
    // This only writes the preference. The entry leaves the list once the change has come back
    // through the index notifier.
    end: () => servers.select(0),
  },
  capture: {
    // Throttle and rules also read this switch, so ending the capture takes their entries off the
    // list too, though their own settings stay as they are.
    read: () => (hooks.enableHook.value ? { label: '抓包', title: '抓包', ending: '停止' } : null),
    end: () => hooks.setEnable(false),
  },
}

export const interventions = new Notifier<readonly Intervention[]>([])

/** Called once, at the start. */
export function followInterventions(): void {
  // Rebuilds the whole list from all sources, whichever notifier fired, and then broadcasts it in
  // full, so a receiver needs no earlier message to make sense of it.
  const read = () => {
    interventions.value = Object.entries(sources).flatMap(([name, source]) => {
      const current = source.read()
      return current ? [{ name: name as Name, ...current }] : []
    })
    broadcastJson('interventions', 0, interventions.value)
  }
  // Each notifier that a source reads needs a listener here, or its entry goes stale. The server
  // entry needs two, since its name depends on both the index and the table.
  hooks.enableHook.listen(read)
  hooks.configs.listen(read)
  throttling.throttle.listen(read)
  network.enableProxy.listen(read)
  network.proxyAddress.listen(read)
  network.isProxyGone.listen(read)
  servers.index.listen(read)
  servers.configs.listen(read)
  read()
}

/** Switches a setting off. Does nothing if it is off already. */
export async function endIntervention(name: string): Promise<void> {
  // The name may be any string at run time. An own-property check refuses inherited names such as
  // "toString", and since the function is async, the error arrives as a rejection.
  if (!Object.hasOwn(sources, name)) throw new TypeError(`there is no "${name}"`)
  await sources[name as Name].end()
}
