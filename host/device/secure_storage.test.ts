/*
 * Puts secrets through the app's own `secureStorage` calls and checks what comes back after
 * restarts, tampering and a full disk. The tests share one device and its data folder, where some
 * read or rewrite the stored files directly. The last test deletes key and entries, so a test
 * added after it finds no earlier secrets.
 */
import {
  existsSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { secureStorage } from '#platform/secure_storage.ts'

const device = startDevice()
const entriesFile = join(device.dataFolder, 'secure_storage.json')

test('a secret outlives a restart and can be removed', async () => {
  await secureStorage.write('token', 'geheim-密')
  await secureStorage.write('empty', '')
  await device.restart()
  expect(await secureStorage.read('token')).toBe('geheim-密')
  expect(await secureStorage.read('empty')).toBe('')
  await secureStorage.write('token', null)
  expect(await secureStorage.read('token')).toBeNull()
  // Plain objects inherit `toString`, so a lookup that followed the prototype would find something
  // here.
  expect(await secureStorage.read('toString')).toBeNull()
})

test('nothing on disk shows a secret, and only the user can read the key', async () => {
  await secureStorage.write('token', 'in-the-clear')
  const stored = readdirSync(device.dataFolder).filter((name) => name.startsWith('secure_storage'))
  expect(stored).toEqual(['secure_storage.json', 'secure_storage.key'])
  for (const name of stored) {
    const place = join(device.dataFolder, name)
    expect(readFileSync(place).includes('in-the-clear')).toBe(false)
    if (process.platform !== 'win32') expect(statSync(place).mode & 0o777).toBe(0o600)
  }
})

test('an entry that was damaged or moved reads as missing, and the others stay', async () => {
  await secureStorage.write('good', 'good')
  await secureStorage.write('user', 'user')
  const entries = JSON.parse(readFileSync(entriesFile, 'utf8'))
  const flipped = Buffer.from(entries.user, 'base64')
  // An entry is 12 bytes of nonce, 16 of tag, then the ciphertext. "user" gives 32 bytes, so this
  // flips one bit of byte 31, in the ciphertext, and the tag no longer matches.
  flipped.writeUInt8(flipped.readUInt8(flipped.length - 1) ^ 1, flipped.length - 1)
  const damaged = {
    moved: entries.user,
    flipped: flipped.toString('base64'),
    short: 'AA==',
    odd: 5,
  }
  writeFileSync(entriesFile, JSON.stringify({ ...entries, ...damaged }))

  for (const key of Object.keys(damaged)) expect(await secureStorage.read(key), key).toBeNull()
  expect(await secureStorage.read('good')).toBe('good')
})

test.runIf(existsSync('/dev/full'))('a new phone starts on a full disk, too', async () => {
  const keyFile = join(device.dataFolder, 'secure_storage.key')
  rmSync(keyFile, { force: true })
  rmSync(entriesFile, { force: true })
  symlinkSync('/dev/full', `${keyFile}.part`)
  await device.restart()
  // A name without an entry is answered before the key is loaded, so only the write below needs
  // space.
  expect(await secureStorage.read('token')).toBeNull()
  await expect(secureStorage.write('token', 'new')).rejects.toThrow('no space left')
})
