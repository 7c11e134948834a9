/** The captured requests that the app pushes, and the settings that change them. */

import { get, post } from '#debug_page/connection/calls.ts'
import { listenTo, whenConnected } from '#debug_page/connection/live.ts'
import { Value } from '#debug_page/connection/value.ts'
import type {
  Capture,
  CaptureState,
  HookConfig,
  ThrottleConfig,
} from '#packages/q_debug_tools/contract.ts'

/** A rule that the app has stored. */
export type Rule = HookConfig & { readonly id: number }

/** The text that the app received, which a rule may have replaced; null if there was none. */
export const deliveredText = ({ hookConfig, status, responseBody }: Capture): string | null =>
  hookConfig?.modifyResponse && status === 'Complete'
    ? (hookConfig.modifyResponseBody ?? '')
    : responseBody

export const hasNoReply = ({ end, statusCode }: Capture) => end !== null && statusCode === null

const mostCaptures = 200
/** Milliseconds in which requests are collected before the view is updated. */
const pace = 100
const progress = ['Connecting', 'Waiting', 'Complete']

/** Null until the app has sent the state. */
export const captureState = new Value<CaptureState | null>(null)
/** The captures, the oldest first. Kept when the app ends, since the last requests may tell why. */
export const captures = new Value<readonly Capture[]>([])
export const rules = new Value<readonly Rule[]>([])

export function followNetwork(): void {
  let waiting: Capture[] = []
  listenTo('httphook', (data) => {
    if (!waiting.length) {
      setTimeout(() => {
        const come = waiting
        waiting = []
        addCaptures(come)
      }, pace)
    }
    waiting.push(data as Capture)
  })
  whenConnected(async () => {
    await Promise.all([
      readSettings(),
      get<{ list: Capture[] }>('/api/httphook/history').then(({ list }) => addCaptures(list)),
    ])
  })
}

/** Adds captures, or updates those that have made progress. Messages may arrive in any order. */
function addCaptures(come: readonly Capture[]): void {
  const all = new Map(captures.get().map((capture) => [capture.uuid, capture]))
  for (const capture of come) {
    const known = all.get(capture.uuid)
    const isNewer = !known || progress.indexOf(capture.status) >= progress.indexOf(known.status)
    if (isNewer) all.set(capture.uuid, capture)
  }
  captures.set([...all.values()].sort((a, b) => a.start - b.start).slice(-mostCaptures))
}

/** Reads the settings again, since the phone and other browsers can change them, too. */
export const refreshSettings = () => void readSettings().catch(() => {})

const readSettings = () => Promise.all([readState(), readRules()])

const readState = async () => captureState.set(await get('/api/httphook/state'))

export async function readRules(): Promise<readonly Rule[]> {
  const { config } = await get<{ config: Rule[] }>('/api/httphook/config/list')
  rules.set(config)
  return config
}

export async function capture(enable: boolean): Promise<void> {
  await post('/api/httphook/toggle', { enable })
  await readSettings()
}

export async function slowDown(throttle: ThrottleConfig): Promise<void> {
  await post('/api/httphook/throttle', throttle)
  await readState()
}

export async function clearCaptures(): Promise<void> {
  await post('/api/httphook/clear')
  captures.set([])
}

/** Resolves with the id of the rule. */
export async function saveRule(rule: Partial<Rule>): Promise<number> {
  try {
    if (rule.id === undefined) return await post<number>('/api/httphook/config/add', rule)
    const count = await post<number>('/api/httphook/config/update', rule)
    if (count === 0) throw new Error(`规则 #${rule.id} 已经被删除，没有保存`)
    return rule.id
  } finally {
    await readRules()
  }
}

/** The enabled rules that match the address. The first one is applied to the next request. */
export const rulesFor = async (url: string): Promise<readonly Rule[]> =>
  (await post<{ config: Rule[] }>('/api/httphook/config/matching', { url })).config

export async function deleteRule({ id }: Rule): Promise<void> {
  await post('/api/httphook/config/delete', { id })
  await readRules()
}
