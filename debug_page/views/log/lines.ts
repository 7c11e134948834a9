/** The app's diagnostic lines as they come. */

import { get, post } from '#debug_page/connection/calls.ts'
import { listenTo, whenConnected } from '#debug_page/connection/live.ts'
import { Value } from '#debug_page/connection/value.ts'
import type { PrintedLine } from '#packages/q_debug_tools/contract.ts'

export interface LogLine extends PrintedLine {
  readonly id: number
}

const mostLines = 20_000
/** Milliseconds in which lines are collected for one change of the view. */
const pace = 100

/** Null until the app has told it. */
export const isLogging = new Value<boolean | null>(null)
export const lines = new Value<readonly LogLine[]>([])

let lastId = 0

export function followLog(): void {
  let waiting: LogLine[] = []
  listenTo('logwatcher', (data) => {
    if (!waiting.length) {
      setTimeout(() => {
        const come = waiting
        waiting = []
        lines.set([...lines.get(), ...come].slice(-mostLines))
        // Another browser has switched it on.
        if (!isLogging.get()) readState().catch(() => {})
      }, pace)
    }
    lastId++
    waiting.push({ id: lastId, ...(data as PrintedLine) })
  })
  whenConnected(readState)
}

/** Another browser may have switched it, which nothing tells. */
export const refreshState = () => void readState().catch(() => {})

async function readState(): Promise<void> {
  isLogging.set((await get<{ enable: boolean }>('/api/logwatcher/state')).enable)
}

export async function log(enable: boolean): Promise<void> {
  await post('/api/logwatcher/toggle', { enable })
  await readState()
}
