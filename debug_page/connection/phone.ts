/**
 * Recognises the phone that has served this page. Another program may have taken its port since,
 * and must not get the PIN, even if it passes the page's question on to the phone.
 */

import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import type { PhoneKey, PhoneProof } from '#packages/q_debug_tools/contract.ts'

const storageKey = 'phoneKey'
/** Milliseconds. */
const patience = 30_000
const patienceElsewhere = 2_000

let phoneKey: Promise<PhoneKey> | undefined
let isConnected = false

/** Called as soon as the page has been loaded, when the phone certainly has the port. */
export function meetPhone(): Promise<PhoneKey> {
  phoneKey ??= firstKey()
  return phoneKey
}

async function firstKey(): Promise<PhoneKey> {
  const stored = sessionStorage.getItem(storageKey)
  if (stored) return JSON.parse(stored)
  // Without an answer the page has to be loaded again: no phone can prove a random key.
  const key = await ask<PhoneKey>('/api/pin/check/key', {}, patience).catch(() => null)
  return key ?? { id: '', key: randomText(), port: 0 }
}

/** Replaces the first key, which the phone can only prove until the app is closed. */
export function keepPhone(key: PhoneKey): void {
  sessionStorage.setItem(storageKey, JSON.stringify(key))
  phoneKey = Promise.resolve(key)
}

/** While a socket to the phone is open, nobody else can have its port. */
export function setConnected(connected: boolean): void {
  isConnected = connected
}

/** Whether the phone still answers at the address of this page. Rejects if nobody answers. */
export async function isPhoneHere(): Promise<boolean> {
  return isConnected || hasProof(await meetPhone(), '', patience)
}

/** Whether the phone answers at another port. */
export async function isPhoneAt(port: number): Promise<boolean> {
  const key = { ...(await meetPhone()), port }
  const origin = `http://${location.hostname}:${port}`
  return hasProof(key, origin, patienceElsewhere).catch(() => false)
}

async function hasProof(
  { id, key, port }: PhoneKey,
  origin: string,
  limit: number,
): Promise<boolean> {
  const question = randomText()
  const answer = await ask<PhoneProof>(`${origin}/api/pin/check/phone`, { id, question }, limit)
  return answer?.proof === authenticate(key, `${port} ${answer?.salt}${question}`)
}

const authenticate = (key: string, text: string) =>
  bytesToHex(hmac(sha256, utf8ToBytes(key), utf8ToBytes(text)))

/** Calls without a PIN. Null if the reply is not what the phone would send. */
async function ask<T>(address: string, body: object, limit: number): Promise<T | null> {
  const signal = AbortSignal.timeout(limit)
  const response = await fetch(address, { method: 'POST', body: JSON.stringify(body), signal })
  if (!response.ok) return null
  const reply = await response.json().catch(() => null)
  return reply?.data ?? null
}

const randomText = () => bytesToHex(randomBytes(16))
