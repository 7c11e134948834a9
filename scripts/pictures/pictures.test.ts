/*
 * Looks below assets/images for the file of each row and fails with the names of those that are
 * absent.
 */
import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { pictures } from './pictures.ts'

test('every picture of the tables has been drawn', () => {
  // Without the closing slash, new URL would replace "images" instead of looking inside it.
  const images = new URL('../../assets/images/', import.meta.url)
  const missing = pictures
    .map(({ file }) => file)
    .filter((file) => !existsSync(new URL(file, images)))
  expect(missing).toEqual([])
})
