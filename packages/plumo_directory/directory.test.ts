import { expect, test } from 'vitest'
import { createSavePath, parseFileNameFromUrl } from '#packages/plumo_directory/index.ts'

const hashed = expect.stringMatching(/^\/documents\/res\/[0-9a-f]{32}$/)

test.each([
  ['https://static.plumo.example/a/song.mp3', '/documents/res/song.mp3'],
  ['https://static.plumo.example/a/song.mp3?sign=/../x.sh#t=1', '/documents/res/song.mp3'],
  ['https://static.plumo.example/a/%2e%2e%5csong%2F.mp3', '/documents/res/2e2e5csong2F.mp3'],
  ['https://static.plumo.example/a/..', hashed],
  ['https://static.plumo.example/films/', hashed],
  ['../../song.mp3', hashed],
  ['', hashed],
])('a download of "%s" stays in its folder', (url, path) => {
  expect(createSavePath('res', parseFileNameFromUrl(url))).toEqual(path)
})
