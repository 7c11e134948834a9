/** Puts files into folders that the phone's other apps look into. */

import { existsSync } from 'node:fs'
import { copyFile, mkdir, stat } from 'node:fs/promises'
import { parse } from 'node:path/posix'
import type { Roots } from '#host/device/roots.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { deletePatiently, renamePatientlySync } from '../../../scripts/patient_files.js'

/** Gives the path of the copy, which has the file's name, with a number where that was taken. */
export async function addCopy(path: string, folder: string, roots: Roots): Promise<string> {
  const source = await findFile(path, roots)
  const part = roots.newPart()
  await mkdir(roots.resolve(folder), { recursive: true })
  try {
    await copyFile(source, part)
    // Synchronous with the check, so that no other copy gets the same name.
    const copy = freePath(path, folder, roots)
    renamePatientlySync(part, roots.resolve(copy))
    return copy
  } finally {
    await deletePatiently(part)
  }
}

/** The same with the file itself, which needs no more space on the disk. */
export async function addMoved(path: string, folder: string, roots: Roots): Promise<string> {
  const source = await findFile(path, roots)
  await mkdir(roots.resolve(folder), { recursive: true })
  const moved = freePath(path, folder, roots)
  renamePatientlySync(source, roots.resolve(moved))
  return moved
}

async function findFile(path: string, roots: Roots): Promise<string> {
  const place = roots.resolve(path)
  const found = await stat(place).catch(() => null)
  if (!found?.isFile()) throw new PlatformException('missing', `there is no file "${path}"`)
  return place
}

/** A path in the folder for a file of that name; with a number where the name is taken. */
export function freePath(path: string, folder: string, roots: Roots): string {
  const { name, ext } = parse(path)
  let free = `${folder}/${name}${ext}`
  for (let number = 1; existsSync(roots.resolve(free)); number++) {
    free = `${folder}/${name}_${number}${ext}`
  }
  return free
}
