import { expect, test } from 'vitest'
import { createSavePath, parseFileNameFromUrl } from '#packages/plumo_directory/index.ts'

test.each([
  ['https://static.plumo.example/a/song.mp3', '/documents/res/song.mp3'],
  ['https://static.plumo.example/a/..', '/documents/res/_'],
  ['https://static.plumo.example/a\\..\\b', '/documents/res/a_.._b'],
  ['https://static.plumo.example/../', '/documents/res/https:__static.plumo.example_.._'],
  ['', '/documents/res/'],
])('a download of "%s" stays in its folder', (url, path) => {
  expect(createSavePath('res', parseFileNameFromUrl(url))).toBe(path)
})
