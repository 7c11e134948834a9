/** Atomic writes, where the disk has room: the old file stays until the new one is complete. */

import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { mkdir } from 'node:fs/promises'
import { dirname } from 'node:path'
import { withoutDatabases } from '#host/device/database.ts'
import { deleteIfPossible } from '#host/device/delete_files.ts'
import type { Roots } from '#host/device/roots.ts'
import {
  deletePatiently,
  renamePatiently,
  renamePatientlySync,
} from '../../scripts/patient_files.js'

/** Lets `write` make a temporary file or folder, which then replaces the path. */
export async function replaceFile(
  path: string,
  roots: Roots,
  write: (part: string) => Promise<unknown>,
): Promise<void> {
  const target = roots.resolve(path)
  const part = roots.newPart()
  await mkdir(dirname(target), { recursive: true })
  try {
    await write(part)
    await withoutDatabases([target], () => renamePatiently(part, target))
  } catch (error) {
    await deletePatiently(part, { recursive: true })
    throw error
  }
}

/** The same, synchronously, for small files that only their owner may read. */
export function replacePrivateFile(target: string, content: string | Uint8Array): void {
  // Always the same name, so that an interrupted write leaves one file at most.
  const part = `${target}.part`
  mkdirSync(dirname(target), { recursive: true })
  try {
    writeFileSync(part, content, { mode: 0o600, flush: true })
    renamePatientlySync(part, target)
  } catch (error) {
    deleteIfPossible(part)
    throw error
  }
}

/**
 * For a full disk, which has no room for a second file. Not atomic: writes over the bytes that the
 * file already has, and fills up the rest with spaces. Returns false where the text is longer.
 */
export function overwritePrivateFile(target: string, text: string): boolean {
  const before = existsSync(target) ? readFileSync(target) : Buffer.alloc(0)
  const bytes = Buffer.from(text)
  if (bytes.length > before.length) return false
  const overwrite = (content: Uint8Array) =>
    writeFileSync(target, content, { flag: 'r+', flush: true })
  try {
    overwrite(Buffer.concat([bytes, Buffer.alloc(before.length - bytes.length, ' ')]))
  } catch (error) {
    overwrite(before)
    throw error
  }
  return true
}
