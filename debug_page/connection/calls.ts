/**
 * Calls to the app's web server. The PIN is only kept in this tab, and sent in a header. Where no
 * header can be set, the address contains the server's token.
 */

import { isPhoneHere } from '#debug_page/connection/phone.ts'
import { Value } from '#debug_page/connection/value.ts'

/** A failure whose message is meant for testers. */
export class CallFailure extends Error {}

export const messageOf = (error: unknown): string =>
  error instanceof Error ? error.message : String(error)

/** The message while the port of this page belongs to somebody else. */
export const otherApp = '这个端口现在属于别的应用'

type ReadReply = (text: string) => unknown

const storageKeys = { pin: 'pin', token: 'token' }
/** The time-out in milliseconds, since a page that the phone has suspended never answers. */
const patience = 30_000

/** Null until the server has accepted a PIN, and after it has refused one. */
export const pin = new Value(sessionStorage.getItem(storageKeys.pin))

/** Received with the first connection, and kept when the page is reloaded. */
let token = sessionStorage.getItem(storageKeys.token) ?? ''

export function keepToken(given: string): void {
  sessionStorage.setItem(storageKeys.token, given)
  token = given
}

export const withToken = (path: string): string =>
  `${path}${path.includes('?') ? '&' : '?'}Token=${token}`

export async function signIn(given: string): Promise<void> {
  await send('/api/pin/check', { method: 'POST', body: JSON.stringify({ pin: given }) })
  sessionStorage.setItem(storageKeys.pin, given)
  pin.set(given)
}

export function signOut(): void {
  sessionStorage.clear()
  token = ''
  pin.set(null)
}

export const get = async <T>(path: string, read?: ReadReply): Promise<T> =>
  (await send(path, {}, read)) as T

/** Sends texts and forms as they are, and anything else as JSON. */
export const post = async <T>(path: string, body: unknown = {}, read?: ReadReply): Promise<T> =>
  (await send(path, { method: 'POST', body: bodyOf(body) }, read)) as T

/** Gets a picture or another file. */
export async function getFile(path: string): Promise<Blob> {
  return (await request(path, {})).blob()
}

const bodyOf = (body: unknown) =>
  typeof body === 'string' || body instanceof FormData ? body : JSON.stringify(body)

async function send(path: string, init: RequestInit, read: ReadReply = JSON.parse) {
  const text = await (await request(path, init)).text()
  return (read(text) as { data: unknown }).data
}

async function request(path: string, init: RequestInit): Promise<Response> {
  // While the app was closed, its port may have been taken. The PIN still belongs to the app.
  if (!(await isPhoneHere().catch(reportSilence))) throw new CallFailure(otherApp)
  const used = pin.get()
  // No time-out for uploads, which may be large.
  const signal = init.body instanceof FormData ? null : AbortSignal.timeout(patience)
  const headers: Record<string, string> = used === null ? {} : { Pin: used, Token: token }
  const response = await fetch(path, { ...init, headers, signal }).catch(reportSilence)
  if (response.ok) return response
  if (response.status === 403 && used !== null && used === pin.get()) signOut()
  throw new CallFailure(reasonIn(await response.text()) ?? `请求失败（${response.status}）`)
}

function reportSilence(error: unknown): never {
  const isSilent = error instanceof DOMException && error.name === 'TimeoutError'
  throw new CallFailure(isSilent ? '应用没有响应' : '连接不上应用')
}

function reasonIn(text: string): string | null {
  try {
    const { message, data } = JSON.parse(text)
    return data?.error ?? message ?? null
  } catch {
    return null
  }
}
