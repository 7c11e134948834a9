/** A key-value store in one small JSON file, which outlives the device process. */

import { existsSync, readFileSync } from 'node:fs'
import { overwritePrivateFile, replacePrivateFile } from '#host/device/replace_file.ts'
import { failureOf } from '#platform/media_failure.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { renamePatientlySync } from '../../scripts/patient_files.js'

export class KeyValueFile<Value> {
  constructor(private readonly path: string) {}

  /** A file that cannot be parsed is renamed, so that the app can start. */
  read(): Map<string, Value> {
    if (!existsSync(this.path)) return new Map()
    try {
      return new Map(Object.entries(JSON.parse(readFileSync(this.path, 'utf8'))))
    } catch (error) {
      if (!(error instanceof SyntaxError)) throw error
      renamePatientlySync(this.path, `${this.path}.damaged`)
      return new Map()
    }
  }

  /** Null removes the key, also on a full disk: a user can always log out. */
  set(key: string, value: Value | null): void {
    const values = this.read()
    if (value === null) values.delete(key)
    else values.set(key, value)
    const content = Object.fromEntries(values)
    try {
      replacePrivateFile(this.path, JSON.stringify(content, null, 2))
    } catch (error) {
      if (failureOf(error) !== MediaFailure.NO_ROOM) throw error
      // Without line breaks, so that a switch fits in as well when it turns from true to false.
      if (!overwritePrivateFile(this.path, JSON.stringify(content))) throw error
    }
  }
}
