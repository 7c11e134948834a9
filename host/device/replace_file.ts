/** Files that are written as a whole or not at all, whatever ends the writing. */

import { randomUUID } from 'node:crypto'
import { mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { mkdir, rename, rm } from 'node:fs/promises'
import { dirname, join } from 'node:path'

const partBeside = (target: string) => join(dirname(target), `.${randomUUID()}.part`)

/** Lets `write` make a file beside the target, which takes the target's place once it is whole. */
export async function replaceFile(
  target: string,
  write: (part: string) => Promise<unknown>,
): Promise<void> {
  const part = partBeside(target)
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
  const part = partBeside(target)
  mkdirSync(dirname(target), { recursive: true })
  try {
    writeFileSync(part, content, { mode: 0o600, flush: true })
    renameSync(part, target)
  } catch (error) {
    rmSync(part, { force: true })
    throw error
  }
}
