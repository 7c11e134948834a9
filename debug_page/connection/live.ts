/** Receives the messages that the app pushes over a socket, and reconnects when it breaks. */

import { get, keepToken, messageOf, pin, withToken } from '#debug_page/connection/calls.ts'
import { keepPhone, meetPhone, setConnected } from '#debug_page/connection/phone.ts'
import { Value } from '#debug_page/connection/value.ts'
import type { PhoneKey, PushedFrame } from '#packages/q_debug_tools/contract.ts'

interface Live {
  readonly state: 'connecting' | 'open' | 'lost'
  /** Why the last attempt to reconnect has failed. */
  readonly failure?: string
  /** Counts the connections. After a new one, the app may have been restarted. */
  readonly count: number
}

type Listener = (data: unknown, cmd: number) => void

const pauseBeforeRetry = 1_500
/** Milliseconds. The app sends a heartbeat every three seconds. */
const longestSilence = 12_000

export const live = new Value<Live>({ state: 'connecting', count: 0 })

const listeners = new Map<string, Listener>()
let socket: WebSocket | null = null
let lastFrameAt = 0

/** Sets the listener for a module of the app. Each module has one. */
export function listenTo(module: string, listener: Listener): void {
  listeners.set(module, listener)
}

/** Calls the listener after each connection, since the data of the app may be new. */
export function whenConnected(listener: () => Promise<void>): void {
  let known = 0
  live.subscribe(() => {
    const { count } = live.get()
    if (count === known) return
    known = count
    // Failures are ignored here: views that need the data load it themselves.
    listener().catch(() => {})
  })
}

/** Keeps the connection for as long as there is a PIN. */
export function stayConnected(): void {
  void meetPhone()
  const connect = () => {
    close()
    live.set({ ...live.get(), state: 'connecting' })
    void reach()
  }
  pin.subscribe(connect)
  setInterval(() => {
    if (socket && Date.now() - lastFrameAt > longestSilence) lose(socket)
  }, longestSilence / 4)
  connect()
}

/**
 * Waits until the app answers a call. Opening a socket directly would log its address, with the
 * PIN, when it fails; and only calls tell that a PIN is wrong, which brings the form back.
 */
async function reach(): Promise<void> {
  const used = pin.get()
  if (used === null) return
  const failure = await get('/api/app/info')
    .then(() => get<PhoneKey>('/api/pin/key'))
    .then(keepPhone)
    .then(() => null, messageOf)
  if (socket || used !== pin.get()) return
  if (failure === null) open(used)
  else {
    live.set({ ...live.get(), state: 'lost', failure })
    setTimeout(reach, pauseBeforeRetry)
  }
}

function open(used: string): void {
  const opened = new WebSocket(
    withToken(`ws://${location.host}/ws/?Pin=${encodeURIComponent(used)}`),
  )
  socket = opened
  lastFrameAt = Date.now()
  opened.onmessage = ({ data }) => {
    if (socket === opened) receive(JSON.parse(data))
  }
  opened.onclose = () => lose(opened)
}

function close(): void {
  const former = socket
  socket = null
  setConnected(false)
  former?.close()
}

function lose(broken: WebSocket): void {
  if (broken !== socket) return
  close()
  live.set({ ...live.get(), state: 'lost' })
  setTimeout(reach, pauseBeforeRetry)
}

function receive({ module, cmd, data }: PushedFrame): void {
  lastFrameAt = Date.now()
  const content = JSON.parse(data)
  if (module === 'init') {
    keepToken(content.token)
    setConnected(true)
    const { state, count } = live.get()
    // The server sends this message to all browsers whenever one of them connects.
    live.set({ state: 'open', count: state === 'open' ? count : count + 1 })
  }
  listeners.get(module)?.(content, cmd)
}
