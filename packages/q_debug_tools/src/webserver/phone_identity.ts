/**
 * Lets browsers recognise this phone before they send it a PIN, since another program may have
 * taken its port. A browser gets a key, and later asks for a proof that the phone knows this key.
 * To anybody without the key a proof is random, so that it does not identify the phone.
 */

import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import type { PhoneKey, PhoneProof } from '#packages/q_debug_tools/contract.ts'
import { preferences } from '#platform/preferences.ts'

const preference = 'QDebugTools_PHONE_SECRET'
const testers = 'testers'

export class PhoneIdentity {
  /** Where the phone listens. Set by each start of the server. */
  port = 0
  /** Ends with the app, so that nobody without the PIN can recognise the phone for longer. */
  private readonly passingSecret = crypto.randomUUID()

  private constructor(private readonly lastingSecret: string) {}

  static async load(): Promise<PhoneIdentity> {
    const { [preference]: known } = await preferences.readAll()
    if (typeof known === 'string') return new PhoneIdentity(known)
    const made = crypto.randomUUID()
    await preferences.write(preference, made)
    return new PhoneIdentity(made)
  }

  /** The key for browsers that have given the PIN. */
  testerKey(): PhoneKey {
    return this.keyOf(testers)
  }

  /** A new key for a browser that has not given the PIN yet. */
  visitorKey(): PhoneKey {
    return this.keyOf(crypto.randomUUID())
  }

  prove(id: string, question: string): PhoneProof {
    const salt = crypto.randomUUID()
    const { key, port } = this.keyOf(id)
    return { salt, proof: authenticate(key, `${port} ${salt}${question}`) }
  }

  private keyOf(id: string): PhoneKey {
    const secret = id === testers ? this.lastingSecret : this.passingSecret
    return { id, key: authenticate(secret, id), port: this.port }
  }
}

const authenticate = (key: string, text: string): string =>
  bytesToHex(hmac(sha256, utf8ToBytes(key), utf8ToBytes(text)))
