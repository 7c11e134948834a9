/** Stores the rules on the phone, each in a row with its JSON text. */

import type { HookConfig } from '#packages/q_debug_tools/contract.ts'
import { readHookConfig } from '#packages/q_debug_tools/src/http/httphook/hook_config.ts'
import { appDatabase } from '#platform/database.ts'
import { mapOf } from '#toolkit/json_reader.ts'

interface ConfigRecord {
  readonly id: number
  readonly data: string
}

const database = appDatabase('QDebugTools_http_hook.db', [
  `CREATE TABLE hook_config (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    data TEXT NOT NULL,
    UNIQUE(id)
  )`,
])

/** Resolves with the id of the new rule. The given id is ignored. */
export async function addConfig(config: HookConfig): Promise<number> {
  const sql = 'INSERT INTO hook_config (data) VALUES (?)'
  const { lastInsertId } = await (await database()).run(sql, [JSON.stringify(config)])
  return Number(lastInsertId)
}

export async function findConfig(id: number): Promise<HookConfig | null> {
  const sql = 'SELECT * FROM hook_config WHERE id = ?'
  const [record] = await (await database()).query<ConfigRecord>(sql, [id])
  return record ? configOf(record) : null
}

export async function allConfigs(): Promise<HookConfig[]> {
  const sql = 'SELECT * FROM hook_config ORDER BY id'
  return (await (await database()).query<ConfigRecord>(sql)).map(configOf)
}

/** Resolves with the number of changed rows. */
export async function updateConfig(config: HookConfig): Promise<number> {
  const sql = 'UPDATE hook_config SET data = ? WHERE id = ?'
  const { changes } = await (await database()).run(sql, [JSON.stringify(config), config.id])
  return changes
}

/** Resolves with the number of deleted rows. */
export async function deleteConfig(id: number): Promise<number> {
  const { changes } = await (await database()).run('DELETE FROM hook_config WHERE id = ?', [id])
  return changes
}

const configOf = ({ id, data }: ConfigRecord): HookConfig => ({
  ...readHookConfig(mapOf(JSON.parse(data))),
  id,
})
