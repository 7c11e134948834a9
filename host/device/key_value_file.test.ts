/*
 * Checks that KeyValueFile still works when the disk has no room left. The mocked node:fs writes
 * real files, but while disk.isFull is set it refuses content that takes more bytes than the file
 * may reuse. The test flips this shared flag between the calls to set, so their order decides
 * which writes fail.
 */
import { mkdtempSync, readdirSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { deleteIfPossible } from '#host/device/delete_files.ts'
import { KeyValueFile } from '#host/device/key_value_file.ts'

/** While the disk is full, a file keeps the room that it has, and gets no more. */
const disk = vi.hoisted(() => ({ isFull: false }))

vi.mock(import('node:fs'), async (original) => {
  const fs = await original()
  const writeFileSync: typeof fs.writeFileSync = (path, content, options) => {
    const keepsRoom = typeof options === 'object' && options?.flag === 'r+'
    const room = keepsRoom ? fs.statSync(String(path)).size : 0
    if (disk.isFull && Buffer.byteLength(content as string) > room) {
      // Without r+ this truncates the file before the error is thrown, so writing straight over
      // the settings would lose them.
      fs.writeFileSync(path, '', options)
      throw Object.assign(new Error('no space left on device'), { code: 'ENOSPC' })
    }
    fs.writeFileSync(path, content, options)
  }
  // As in some versions of Node for Windows, where the path has Chinese letters.
  const rmSync = () => {}
  return { ...fs, writeFileSync, rmSync }
})

test('on a full disk a value can be removed or switched off, and no other one is lost', () => {
  const folder = mkdtempSync(join(tmpdir(), 'plumo-full-disk-'))
  onTestFinished(() => {
    disk.isFull = false
    deleteIfPossible(folder)
  })
  const path = join(folder, 'settings.json')
  const file = new KeyValueFile<string | boolean>(path)
  file.set('right', true)
  disk.isFull = true
  expect(() => file.set('first', '值')).toThrow('no space left')
  // The indented text with true takes 19 bytes, and the compact one with false takes 15, so it
  // fits.
  file.set('right', false)
  expect([...file.read()]).toEqual([['right', false]])

  disk.isFull = false
  file.set('user', '林晓晴')
  file.set('history', '短视频')
  disk.isFull = true
  expect(() => file.set('token', 'a new one')).toThrow('no space left')
  file.set('user', null)
  expect([...file.read()]).toEqual([
    ['right', false],
    ['history', '短视频'],
  ])
  // No temporary file may remain, although rmSync does nothing here.
  expect(readdirSync(folder)).toEqual(['settings.json'])
  if (process.platform !== 'win32') expect(statSync(path).mode & 0o777).toBe(0o600)
})
