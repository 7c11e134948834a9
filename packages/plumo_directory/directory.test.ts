/*
 * Checks that saved downloads get names that cannot leave their folder, and when two addresses
 * share a name.
 */
import { expect, test } from 'vitest'
import { createSavePath, fileNameOf } from '#packages/plumo_directory/index.ts'

test.each([
  ['https://static.plumo.example/a/song.mp3', '.mp3'],
  ['https://static.plumo.example/a/song.mp3?sign=/../x.sh#t=1', '.mp3'],
  ['https://static.plumo.example/a/%2e%2e%5csong%2F.mp3', '.mp3'],
  ['https://static.plumo.example/a/..', ''],
  ['/temporary/made.mp4', '.mp4'],
  ['', ''],
])('a download of "%s" stays in its folder, and keeps its ending', (source, ending) => {
  const path = createSavePath('res', fileNameOf(`../7 ${source}`, source))
  expect(path).toMatch(/^\/documents\/res\/[0-9a-f]{32}(\.\w+)?$/)
  // Past the folder and the 32 hex digits, only the ending is left.
  expect(path.slice('/documents/res/'.length + 32)).toBe(ending)
})

test('a download has one name at all addresses, unless it has no id', () => {
  const nameOf = (id: string) =>
    ['one', 'two'].map((name) => fileNameOf(id, `https://a.example/${name}`))
  // Four names, two for each id, come down to two; with an empty id the address decides.
  expect(new Set([...nameOf('7'), ...nameOf('8')]).size).toBe(2)
  expect(new Set(nameOf('')).size).toBe(2)
})
