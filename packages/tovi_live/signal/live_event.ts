/** Reads the host's reports: each kind of event has its types, and each type its signals. */

import {
  readCommentActionSignal,
  readCommonSignal,
  readEnterRoomActionSignal,
  readLiveBanStatusSignal,
  readLiveLinkErrorStatusSignal,
} from '#packages/tovi_live/signal/live_signals.ts'
import { type JsonMap, mapOf } from '#toolkit/json_reader.ts'

/** Actions of the people in the room. One event may bring several. */
const actions = {
  ENTER_ROOM: readEnterRoomActionSignal,
  COMMENT: readCommentActionSignal,
}

/** Changes of the room's status. An event brings a single one. */
const statuses = {
  ENTER_ROOM: readCommonSignal,
  NEW_LIVE_OPEN: readCommonSignal,
  LIVE_CLOSED: readCommonSignal,
  LIVE_RES_CHANGED: readCommonSignal,
  LIVE_ALL_TICKET_INVALID: readCommonSignal,
  LIVE_BANNED: readLiveBanStatusSignal,
  LIVE_LINK_ERROR: readLiveLinkErrorStatusSignal,
}

type Readers = Readonly<Record<string, (map: JsonMap) => object>>
type EventOf<Kind extends string, Types extends Readers> = {
  readonly [SignalType in keyof Types]: {
    readonly bizType: string
    readonly kind: Kind
    readonly signalType: SignalType
    readonly signals: readonly Readonly<ReturnType<Types[SignalType]>>[]
  }
}[keyof Types]

export type LiveEvent = EventOf<'ACTION', typeof actions> | EventOf<'STATUS', typeof statuses>

/** Null for kinds and types that the app does not know, and for events without signals. */
export function readLiveEvent(
  bizType: string,
  kind: string,
  signalType: string,
  json: string,
): LiveEvent | null {
  const readers: Readers = kind === 'ACTION' ? actions : kind === 'STATUS' ? statuses : {}
  const read = Object.hasOwn(readers, signalType) && readers[signalType]
  if (!read) return null
  const content: unknown = JSON.parse(json)
  const records = kind === 'ACTION' ? listOf(content) : [content]
  const signals = records.map((record) => read(mapOf(record)))
  return signals.length > 0 ? ({ bizType, kind, signalType, signals } as LiveEvent) : null
}

function listOf(value: unknown): readonly unknown[] {
  if (Array.isArray(value)) return value
  throw new TypeError('actions come as a list')
}
