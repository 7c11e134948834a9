/** Files that are written as a whole or not at all, whatever ends the writing. */

import { mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { mkdir, rename, rm } from 'node:fs/promises'
import { dirname } from 'node:path'
import type { Roots } from '#host/device/roots.ts'

/** Lets `write` make a file or folder elsewhere, which takes the path's place once it is whole. */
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
    await rename(part, target)
  } catch (error) {
    await rm(part, { recursive: true, force: true })
    throw error
  }
}

/** The same at once, for small files of the device that no other user may read. */
export function replacePrivateFile(target: string, content: string | Uint8Array): void {
  // Always the same name: what an interrupted start has left is replaced by the next one.
  const part = `${target}.part`
  mkdirSync(dirname(target), { recursive: true })
  try {
    writeFileSync(part, content, { mode: 0o600, flush: true })
    renameSync(part, target)
  } catch (error) {
    rmSync(part, { force: true })
    throw error
  }
}
