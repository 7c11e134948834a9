/** The servers that a test build can use. The choice and the edits of testers are stored. */

import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { type PreferenceValue, preferenceChanges, preferences } from '#platform/preferences.ts'
import { mapOf } from '#toolkit/json_reader.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** The keys in the order in which the page shows them. */
export const envKeys = ['DOCK_URL', 'PASSPORT_URL', 'HALCYON_URLS', 'did'] as const

type EnvValues = Readonly<Partial<Record<string, string>>>

export interface ServerEnvConfig {
  /** The index in the table. */
  readonly id: number
  readonly name: string
  readonly canEdit: boolean
  /** Origins by their keys; several are joined by "|". "did" is a fixed device id. */
  readonly values: EnvValues
}

const indexKey = 'KEY_SERVER_INDEX'
const editsKey = (id: number) => `KEY_SERVER_ENV-${id}`

export class ServerEnv {
  static readonly instance = new ServerEnv()

  /** The first one is the production environment. */
  readonly configs = new Notifier<readonly ServerEnvConfig[]>([])
  readonly index = new Notifier(0)
  private table: readonly ServerEnvConfig[] = []

  /** Undefined if the stored index is not in the table. */
  get selected(): ServerEnvConfig | undefined {
    return this.configs.value[this.index.value]
  }

  /** Called once, at the start. Until the settings have been read, production is selected. */
  async init(table: readonly ServerEnvConfig[]): Promise<void> {
    this.table = table
    this.configs.value = table
    preferenceChanges.subscribe(({ key, value }) => this.take(key, value))
    const stored = await preferences.readAll()
    for (const [key, value] of Object.entries(stored)) this.take(key, value)
  }

  select(index: number): Promise<void> {
    debugPrint(`set envIndex: ${index}`)
    return preferences.write(indexKey, index)
  }

  /** Rejects if the address is invalid. */
  async setEnv(key: string, value: string): Promise<void> {
    const { selected } = this
    if (!selected?.canEdit) return
    debugPrint(`set Env: ${key} >>> ${value}`)
    const isOrigin = key === 'DOCK_URL' || key === 'PASSPORT_URL'
    const values = { ...selected.values, [key]: isOrigin ? originOf(value) : value }
    await preferences.write(editsKey(selected.id), JSON.stringify(values))
  }

  /** The origin that replaces one of production. Other origins are returned unchanged. */
  mapHost(host: string): string {
    const production = Object.entries(this.configs.value[0]?.values ?? {})
    const key = production.find(([, value]) => value === host)?.[0]
    return (key && this.selected?.values[key]) || host
  }

  /** The device id that the servers of this environment expect, if any. */
  getEnvValue(): string | undefined {
    return this.selected?.values.did
  }

  private take(key: string, value: PreferenceValue | null): void {
    if (key === indexKey) this.index.value = typeof value === 'number' ? value : 0
    const edited = this.table.find(({ id, canEdit }) => canEdit && key === editsKey(id))
    if (!edited) return
    const config = { ...edited, values: { ...edited.values, ...readEdits(value) } }
    this.configs.value = this.configs.value.with(edited.id, config)
  }
}

function originOf(text: string): string {
  if (text === '') return text
  if (!/^https?:/i.test(text) || !URL.canParse(text)) throw new TypeError(`不是服务器地址：${text}`)
  return new URL(text).origin
}

/** Reads the stored edits. They may be any text, since testers can write them in their browser. */
function readEdits(edits: PreferenceValue | null): EnvValues {
  try {
    const entries = Object.entries(mapOf(JSON.parse(String(edits || '{}'))))
    return Object.fromEntries(entries.map(([key, value]) => [key, String(value)]))
  } catch {
    return {}
  }
}
