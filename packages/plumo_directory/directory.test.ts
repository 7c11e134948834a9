import { expect, test } from 'vitest'
import { createSavePath, parseFileNameFromUrl } from '#packages/plumo_directory/index.ts'

test.each([
  ['https://static.plumo.example/a/song.mp3', 'song', '.mp3'],
  ['https://static.plumo.example/a/song.mp3?sign=/../x.sh#t=1', 'song', '.mp3'],
  ['https://static.plumo.example/a/%2e%2e%5csong%2F.mp3', '2e2e5csong2F', '.mp3'],
  [`https://static.plumo.example/${'long'.repeat(100)}.mp3`, 'long'.repeat(25), '.mp3'],
  ['https://static.plumo.example/a/..', '', ''],
  ['https://static.plumo.example/films/', '', ''],
  ['../../song.mp3', '', ''],
  ['', '', ''],
])('a download of "%s" stays in its folder', (url, name, ending) => {
  const path = createSavePath('res', parseFileNameFromUrl(url))
  expect(path.replace(/[0-9a-f]{32}/, '')).toBe(`/documents/res/${name}_${ending}`)
})

test('each address has a name of its own, whatever its last part', () => {
  const urls = ['7/audio.m4a', '8/audio.m4a', '8/audio.m4a?v=2'].map(
    (path) => `https://a.example/${path}`,
  )
  expect(new Set(urls.map(parseFileNameFromUrl)).size).toBe(3)
})
