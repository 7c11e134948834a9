/** The server's state. With a folder it is kept for the next start. */

import { mkdirSync, mkdtempSync, readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { OwnAddress } from '#sample_server/addresses.ts'
import { seedProducts } from '#sample_server/content/products.ts'
import { deletePatiently, renamePatientlySync } from '../scripts/patient_files.js'

export interface Token {
  readonly kind: 'service' | 'pass'
  readonly userId: number
  readonly until: number
}

/** One film of one user. The numbers 1, 2 and 3 are template videos, one-click films and edits. */
export interface Product {
  readonly id: number
  readonly userId: number
  readonly sourceType: number
  readonly name: string
  readonly coverUrl: OwnAddress
  readonly videoUrl: OwnAddress
  readonly width: number
  readonly height: number
  readonly milliseconds: number
  readonly bytes: number
  /** When it has been, or will be, rendered. */
  readonly readyAt: number
  /** When a one-click film was ordered. */
  readonly orderedAt?: number
}

export interface Memory {
  /** By the hash of the token, so that the file holds no valid one. */
  readonly tokens: Record<string, Token>
  products: Product[]
  lastProductId: number
  /** By user: the first-level industries that they follow. */
  readonly followedIndustries: Record<number, number[]>
  /** By lesson: how often it was watched since the first start. */
  readonly lessonViews: Record<number, number>
}

export interface OpenMemory {
  readonly memory: Memory
  readonly uploadFolder: string
  /** Saves what has changed. */
  save(): void
  close(): Promise<void>
}

export function openMemory(folder?: string): OpenMemory {
  const home = folder ?? mkdtempSync(join(tmpdir(), 'plumo-sample-server-'))
  const uploadFolder = join(home, 'uploads')
  mkdirSync(uploadFolder, { recursive: true })
  const file = join(home, 'memory.json')
  const memory = read(file) ?? {
    tokens: {},
    products: seedProducts(),
    lastProductId: 5_240_200_000,
    followedIndustries: {},
    lessonViews: {},
  }
  let saved = JSON.stringify(memory)
  return {
    memory,
    uploadFolder,
    save() {
      const text = JSON.stringify(memory)
      if (text === saved) return
      writeFileSync(`${file}.new`, text, { mode: 0o600 })
      renamePatientlySync(`${file}.new`, file)
      saved = text
    },
    async close() {
      // On Windows a folder cannot be deleted before the files that were being sent are closed.
      if (!folder) await deletePatiently(home, { recursive: true })
    },
  }
}

function read(file: string): Memory | null {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    return null // the first start, or a damaged file
  }
}
