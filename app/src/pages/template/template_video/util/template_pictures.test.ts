/*
 * Checks that saveTemplatePicture gives each id its own file in one shared folder, and the same
 * path again when an id is repeated.
 */
import { expect, test } from 'vitest'
import { saveTemplatePicture } from '#app/pages/template/template_video/util/template_pictures.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'

startDevice()

test('each text has its own picture in the folder, for any id', async () => {
  // The last id has 200 characters, more than the 64 that fileNameOf keeps as they are.
  const ids = ['headline', '标题', '副题', '../..', 'a/b', '长'.repeat(200)]
  const save = (id: string, index: number) =>
    saveTemplatePicture('TemplateText', id, Uint8Array.of(index))
  const paths = await Promise.all(ids.map(save))
  expect(await Promise.all(paths.map((path) => files.read(path)))).toEqual(
    ids.map((_, index) => Uint8Array.of(index)),
  )
  expect(new Set(paths.map((path) => path.slice(0, path.lastIndexOf('/')))).size).toBe(1)
  expect(await save('标题', 7)).toBe(paths[1])
})
