/**
 * Pushes messages of the debug tools to the connected browsers, and receives theirs. The
 * connections are kept when the server restarts.
 */

import type { PushedFrame } from '#packages/q_debug_tools/contract.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { whenClosed } from '#packages/q_debug_tools/src/webserver/closed_sockets.ts'
import { readWsMessage, type WsMessage } from '#packages/q_debug_tools/src/webserver/ws_message.ts'
import { closeSocket, sendSocketMessage } from '#platform/sockets.ts'
import { writeJson } from '#toolkit/json_text.ts'
import { steadyInterval } from '#toolkit/steady_interval.ts'

type Subscriber = (message: WsMessage) => void

const jsonType = 'application/json; charset=utf-8'
const heartbeatInterval = 3_000
const goingAway = 1001

/** The connected sockets, in the order of their connection. */
const connects = new Set<string>()
const dataSubs = new Map<string, Set<Subscriber>>()
let lastSeq = 0
let stopHeartbeat: (() => void) | null = null

/** Sends data to all browsers. Returns the number of the frame. */
export function broadcastJson(module: string, cmd: number, data: unknown): number {
  lastSeq++
  broadcast(lastSeq, module, cmd, data)
  return lastSeq
}

/** Returns the function that removes the subscriber. */
export function registerSub(module: string, subscriber: Subscriber): () => void {
  const subscribers = dataSubs.get(module) ?? new Set()
  dataSubs.set(module, subscribers.add(subscriber))
  return () => subscribers.delete(subscriber)
}

export const hasConnections = () => connects.size > 0

export function addConnection(socket: string, token: string): void {
  connects.add(socket)
  whenClosed(socket, () => connects.delete(socket))
  broadcast(0, 'init', 0, { token })
  if (stopHeartbeat) sendHeartbeat()
  else stopHeartbeat = steadyInterval(beat, heartbeatInterval)
}

/** Handles a message. Those of other sockets are ignored. */
export function receive(socket: string, message: string | Uint8Array): void {
  if (!connects.has(socket)) return
  let read: WsMessage
  try {
    read = readWsMessage(message)
  } catch (error) {
    debugPrint(`parse message error ${error}`)
    return
  }
  for (const subscriber of [...(dataSubs.get(read.module ?? '') ?? [])]) {
    try {
      subscriber(read)
    } catch (error) {
      debugPrint(`dispatchMessage error ${error}`)
    }
  }
}

export function disconnectAll(): void {
  for (const socket of connects) closeSocket(socket, goingAway).catch(() => {})
}

/** Failures are not logged: the log watcher would push the line, which would fail again. */
function broadcast(seq: number, module: string, cmd: number, data: unknown): void {
  if (!connects.size) return
  const frame: PushedFrame = { seq, module, cmd, type: jsonType, data: writeJson(data) }
  const text = JSON.stringify(frame)
  for (const socket of connects) sendSocketMessage(socket, text).catch(() => {})
}

const sendHeartbeat = () => broadcastJson('heartbeat', 0, { ts: Date.now() })

function beat(): void {
  if (connects.size) {
    sendHeartbeat()
    return
  }
  stopHeartbeat?.()
  stopHeartbeat = null
}
