/** A key-value store in one small JSON file, which outlives the device process. */

import { existsSync, readFileSync, renameSync } from 'node:fs'
import { replacePrivateFile } from '#host/device/replace_file.ts'

export class KeyValueFile<Value> {
  constructor(private readonly path: string) {}

  /** A file that cannot be parsed is renamed, so that the app can start. */
  read(): Map<string, Value> {
    if (!existsSync(this.path)) return new Map()
    try {
      return new Map(Object.entries(JSON.parse(readFileSync(this.path, 'utf8'))))
    } catch (error) {
      if (!(error instanceof SyntaxError)) throw error
      renameSync(this.path, `${this.path}.damaged`)
      return new Map()
    }
  }

  /** Null removes the key. */
  set(key: string, value: Value | null): void {
    const values = this.read()
    if (value === null) values.delete(key)
    else values.set(key, value)
    replacePrivateFile(this.path, JSON.stringify(Object.fromEntries(values), null, 2))
  }
}
