/** The store of captured requests and of the rules that change requests. */

import type { HookConfig } from '#packages/q_debug_tools/contract.ts'
import {
  archiveJson,
  type HttpArchive,
} from '#packages/q_debug_tools/src/http/httparchive/http_archive.ts'
import * as ConfigProvider from '#packages/q_debug_tools/src/http/httphook/config_provider.ts'
import { urlExpression } from '#packages/q_debug_tools/src/http/httphook/hook_config.ts'
import { HttpHookLocalService } from '#packages/q_debug_tools/src/http/httphook/http_hook_local_service.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import {
  broadcastJson,
  hasConnections,
} from '#packages/q_debug_tools/src/webserver/web_socket_handler.ts'
import { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import { Notifier } from '#toolkit/notifier.ts'

interface Rule {
  readonly config: HookConfig
  /** Null if the rule matches no request: it is off, or its pattern is invalid. */
  readonly expression: RegExp | null
}

const maxArchiveCount = 200

export class HttpHookController {
  static readonly instance = new HttpHookController()

  /** Whether requests are captured. It is off at each start of the app. */
  readonly enableHook = new Notifier(false)
  private archives: readonly HttpArchive[] = []
  /** Empty until the rules have been read. The first capture reads them, too. */
  readonly configs = new Notifier<readonly HookConfig[]>([])
  private rules: readonly Rule[] = []
  private areConfigsKnown = false

  /** The captured requests, the oldest first. Each is replaced by a new object when it changes. */
  get httpArchives(): readonly HttpArchive[] {
    return this.archives
  }

  get hookConfigs(): readonly HookConfig[] {
    return this.configs.value
  }

  async loadConfigs(): Promise<void> {
    if (!this.areConfigsKnown) await this.reloadConfig()
  }

  /** Begins to capture at once; resolves when the rules are applied, too. */
  async setEnable(enable: boolean): Promise<void> {
    this.enableHook.value = enable
    const service = HttpHookLocalService.instance
    const steps = enable ? [this.reloadConfig(), service.start()] : [service.stop()]
    for (const step of steps) toastFailure(step)
    await Promise.allSettled(steps)
  }

  addArchive(archive: HttpArchive): void {
    this.archives = [...this.archives, archive].slice(-maxArchiveCount)
    sendToWeb(archive)
  }

  /** Does nothing if the request has been removed from the list. */
  updateArchive(archive: HttpArchive): void {
    this.archives = this.archives.map((each) => (each.uuid === archive.uuid ? archive : each))
    sendToWeb(archive)
  }

  clearArchive(): void {
    this.archives = []
  }

  ruleFor(url: string): HookConfig | null {
    return this.rulesFor(url)[0] ?? null
  }

  /** The enabled rules that match, in their order. Only the first one is applied. */
  rulesFor(url: string): readonly HookConfig[] {
    return this.rules.filter(({ expression }) => expression?.test(url)).map(({ config }) => config)
  }

  /** Disables all rules without deleting them. */
  async disableAll(): Promise<void> {
    for (const config of this.hookConfigs.filter(({ enable }) => enable)) {
      await ConfigProvider.updateConfig({ ...config, enable: false })
    }
    await this.reloadConfig()
  }

  /** Resolves with the id of the new rule. */
  async add(config: HookConfig): Promise<number> {
    const id = await ConfigProvider.addConfig(config)
    debugPrint(`HookConfig added, id: ${id}`)
    await this.reloadConfig()
    return id
  }

  /** Resolves with the number of changed rules. */
  async update(config: HookConfig): Promise<number> {
    const count = await ConfigProvider.updateConfig(config)
    debugPrint(`${count} hookConfig updated`)
    await this.reloadConfig()
    return count
  }

  /** Resolves with the number of deleted rules. */
  async delete(id: number): Promise<number> {
    const count = await ConfigProvider.deleteConfig(id)
    debugPrint(`${count} hookConfig deleted`)
    await this.reloadConfig()
    return count
  }

  private async reloadConfig(): Promise<void> {
    const configs = await ConfigProvider.allConfigs()
    this.rules = configs.map((config) => ({ config, expression: expressionOf(config) }))
    this.areConfigsKnown = true
    this.configs.value = configs
  }
}

function expressionOf({ id, enable, uriPattern }: HookConfig): RegExp | null {
  if (!enable) return null
  try {
    if (uriPattern === null) throw new TypeError('it has no pattern')
    return urlExpression(uriPattern)
  } catch (error) {
    debugPrint(`config#${id} fits no request: ${error}`)
    return null
  }
}

function sendToWeb(archive: HttpArchive): void {
  if (hasConnections()) broadcastJson('httphook', 0, archiveJson(archive))
}
