/**
 * The secrets of the app. They lie encrypted beside their key, both outside the folders that the
 * app can name, so that neither a list of its files nor a copy of them gives anything away.
 */

import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { DeviceService } from '#host/device/device_context.ts'
import { KeyValueFile } from '#host/device/key_value_file.ts'
import { replacePrivateFile } from '#host/device/replace_file.ts'
import { serveHostService } from '#platform/host_service.ts'
import { type SecureStorageService, secureStorageChannel } from '#platform/secure_storage.ts'

const cipherName = 'aes-256-gcm'
const secretLength = 32
const nonceLength = 12
const tagLength = 16

export const serveSecureStorage: DeviceService = ({ settings }, link) => {
  const secretFile = join(settings.dataFolder, 'secure_storage.key')
  const file = new KeyValueFile<string>(join(settings.dataFolder, 'secure_storage.json'))
  const service: SecureStorageService = {
    async read(key) {
      const entry = file.read().get(key)
      return entry === undefined ? null : decrypt(loadSecret(secretFile), key, entry)
    },
    async write(key, text) {
      file.set(key, text === null ? null : encrypt(loadSecret(secretFile), key, text))
    },
  }
  serveHostService(secureStorageChannel, link, service)
}

/** A damaged key is replaced; what it encrypted is lost either way. */
function loadSecret(path: string): Uint8Array {
  const stored = existsSync(path) ? readFileSync(path) : null
  if (stored?.length === secretLength) return stored
  const made = randomBytes(secretLength)
  replacePrivateFile(path, made)
  return made
}

/**
 * The entry's name is authenticated, too (as associated data): a value that was moved to another
 * name cannot be decrypted.
 */
function encrypt(secret: Uint8Array, key: string, text: string): string {
  const nonce = randomBytes(nonceLength)
  const cipher = createCipheriv(cipherName, secret, nonce, { authTagLength: tagLength })
  cipher.setAAD(Buffer.from(key))
  const sealed = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()])
  return Buffer.concat([nonce, cipher.getAuthTag(), sealed]).toString('base64')
}

/** Null for a damaged entry: the user has to log in again, but the app starts. */
function decrypt(secret: Uint8Array, key: string, entry: string): string | null {
  try {
    const bytes = Buffer.from(entry, 'base64')
    const nonce = bytes.subarray(0, nonceLength)
    const decipher = createDecipheriv(cipherName, secret, nonce, { authTagLength: tagLength })
    decipher.setAAD(Buffer.from(key))
    decipher.setAuthTag(bytes.subarray(nonceLength, nonceLength + tagLength))
    const sealed = bytes.subarray(nonceLength + tagLength)
    return Buffer.concat([decipher.update(sealed), decipher.final()]).toString('utf8')
  } catch {
    return null
  }
}
