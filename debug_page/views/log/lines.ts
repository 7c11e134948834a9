/** The diagnostic lines that the app pushes. */

import { get, post } from '#debug_page/connection/calls.ts'
import { listenTo, whenConnected } from '#debug_page/connection/live.ts'
import { Value } from '#debug_page/connection/value.ts'
import type { PrintedLine } from '#packages/q_debug_tools/contract.ts'

export interface LogLine extends PrintedLine {
  readonly id: number
}

const mostLines = 20_000
/** Milliseconds in which lines are collected before the view is updated. */
const pace = 100

/** Null until the app has sent the state. */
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
        // Lines arrive although the log is off here: another browser has switched it on.
        if (!isLogging.get()) readState().catch(() => {})
      }, pace)
    }
    lastId++
    waiting.push({ id: lastId, ...(data as PrintedLine) })
  })
  whenConnected(readState)
}

/** Reads the state again, since the app does not push changes by other browsers. */
export const refreshState = () => void readState().catch(() => {})

async function readState(): Promise<void> {
  isLogging.set((await get<{ enable: boolean }>('/api/logwatcher/state')).enable)
}

export async function log(enable: boolean): Promise<void> {
  await post('/api/logwatcher/toggle', { enable })
  await readState()
}
