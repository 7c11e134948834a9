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

/** Monitors, whose records come at any time and say nothing about the user. */
const meters = ['plumo_network', 'vela_perf']

/**
 * Returns a function that waits for the next records. It takes their names, separated by spaces:
 * page ids, actions, keys of statistics. A record that is missing, unexpected or out of order
 * fails. Records of seen cards and banners are left out: they depend on when pictures load.
 */
export function followEventLog(dataFolder: string) {
  let seen = 0
  return async (expected: string) => {
    const names = expected.split(' ')
    const next = async () => (await readNames(dataFolder)).slice(seen)
    await expect.poll(next).toEqual(names)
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
