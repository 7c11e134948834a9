/**
 * Login tokens: a short-lived service token goes with every call, a long-lived pass token renews
 * it.
 */

import { createHash, randomBytes } from 'node:crypto'
import type { Memory, Token } from '#sample_server/memory.ts'

const day = 24 * 60 * 60 * 1000
const lifetimes = { service: 7 * day, pass: 30 * day }

export const randomToken = () => randomBytes(24).toString('hex')
const hashed = (token: string) => createHash('sha256').update(token).digest('hex')

/**
 * Hands out the token itself but stores only its SHA-256 hash, so a lost token cannot be read back
 * from memory. Expired entries of every user are deleted first.
 */
export function issueToken({ tokens }: Memory, kind: Token['kind'], userId: number): string {
  for (const [hash, { until }] of Object.entries(tokens)) {
    if (until <= Date.now()) delete tokens[hash]
  }
  const token = randomToken()
  tokens[hashed(token)] = { kind, userId, until: Date.now() + lifetimes[kind] }
  return token
}

export function readToken(
  { tokens }: Memory,
  kind: Token['kind'],
  token: string | undefined,
): Token | null {
  // A missing or empty token ends as null, and so does a valid pass token where a service token is
  // asked for.
  const found = token && tokens[hashed(token)]
  return found && found.kind === kind && found.until > Date.now() ? found : null
}
