/** The phone's log of what the user does, as the walks read it. */

import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect } from 'vitest'

interface Line {
  readonly method: string
  readonly record: {
    readonly commonParams: { readonly sdkName: string }
    readonly identity?: string
    readonly action?: string
    readonly key?: string
    readonly type?: string
  }
}

/** These measure, each in its own time, and say nothing about the user. */
const meters = ['plumo_network', 'vela_perf']

/**
 * Gives what waits for the next records. It is told their names with spaces between them: page ids,
 * actions, keys of statistics. Any record more, less or elsewhere fails, but for those of cards and
 * banners that were seen: they come with their pictures.
 */
export function followEventLog(dataFolder: string) {
  let seen = 0
  return async (expected: string) => {
    const names = expected.split(' ')
    const next = async () => (await readNames(dataFolder)).slice(seen)
    await expect.poll(next, { timeout: 10_000 }).toEqual(names)
    seen += names.length
  }
}

async function readNames(dataFolder: string) {
  const lines = (await readFile(join(dataFolder, 'events.log'), 'utf8')).trim().split('\n')
  return lines
    .map((line) => JSON.parse(line) as Line)
    .filter(({ method }) => method !== 'addElementShowEvent')
    .map(({ record }) => record)
    .filter(({ commonParams }) => !meters.includes(commonParams.sdkName))
    .map(({ identity, action, key, type }) => identity ?? action ?? key ?? type)
}
