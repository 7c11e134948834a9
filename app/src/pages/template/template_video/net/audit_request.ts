/** Signs and encrypts requests to the photo audit. */

import { utf8ToBytes } from '@noble/hashes/utils.js'
import forge from 'node-forge'
import type { PhotoAuditSettings } from '#platform/private_settings.ts'
import { md5Hex } from '#toolkit/md5_hex.ts'

interface AuditRequest {
  readonly headers: readonly (readonly [name: string, value: string])[]
  readonly body: Uint8Array
}

const aesKey = forge.random.getBytesSync(16)
const aesIV = forge.random.getBytesSync(16)

export function auditRequest(
  url: string,
  photos: readonly Uint8Array[],
  { accessSecret, publicKey, userAgent }: PhotoAuditSettings,
): AuditRequest {
  const nonce = randomText()
  const timestamp = String(Date.now())
  // RSA encrypts just the 16 bytes of the AES key, while the photos are encrypted with AES. The
  // receiver needs both headers, `encryptKey` and `encryptAv`, to decrypt the body.
  const encryptedKey = forge.pki.publicKeyFromPem(publicKey).encrypt(aesKey, 'RSAES-PKCS1-V1_5')
  const images = photos.map((photo) => forge.util.encode64(encrypt(photo)))
  return {
    headers: [
      ['user-agent', userAgent],
      ['content-type', 'application/json'],
      ['nonce', nonce],
      ['timestamp', timestamp],
      ['sign', sign(new URL(url).searchParams, { nonce, timestamp }, accessSecret)],
      ['encryptKey', forge.util.encode64(encryptedKey)],
      ['encryptAv', forge.util.encode64(aesIV)],
    ],
    body: utf8ToBytes(JSON.stringify({ images })),
  }
}

/**
 * Random characters other than blanks: HTTP trims those in headers, and the signature would not
 * match.
 */
function randomText(): string {
  // Gives codes from 33 to 126, which are '!' to '~', so neither the blank, 32, nor a control
  // character can occur.
  const codes = Array.from({ length: 8 }, () => 33 + Math.floor(Math.random() * 94))
  return String.fromCharCode(...codes)
}

function sign(
  query: URLSearchParams,
  signed: Readonly<Record<string, string>>,
  accessSecret: string,
): string {
  // `nonce` and `timestamp` come last, so they replace query parameters of the same name.
  const fields = new Map([...query, ...Object.entries(signed)])
  // The order of the names changes the hash, so it must not depend on the order in the address.
  // Without a query the text is `nonce=…&timestamp=…`, and the secret follows after the sorted
  // fields.
  const names = [...fields.keys()].sort()
  const text = names.map((name) => `${name}=${fields.get(name)}`).join('&')
  return md5Hex(`${text}&accessSecret=${accessSecret}`).toUpperCase()
}

function encrypt(photo: Uint8Array): string {
  const cipher = forge.cipher.createCipher('AES-CBC', aesKey)
  cipher.start({ iv: aesIV })
  cipher.update(forge.util.createBuffer(new Uint8Array(photo)))
  // Pads and writes the last block: 16 bytes of photo become 32. The output is then read as a
  // string with one character per byte, as `encode64` expects.
  cipher.finish()
  return cipher.output.getBytes()
}
