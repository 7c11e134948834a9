/*
 * Checks on the test device that made files survive clearing while one holder remains, and are
 * deleted once the last has let go.
 */
import { expect, test } from 'vitest'
import {
  clearMadeFiles,
  holdMadeFiles,
  transCodeFolder,
} from '#app/pages/media/transcode/made_files.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'

startDevice()

test('files of an open template are kept, leftovers of an ended app are deleted', async () => {
  const left = `${transCodeFolder()}/left.mp4`
  await files.writeText(left, 'a film')
  const [closePreview, endImport] = await Promise.all([holdMadeFiles(), holdMadeFiles()])
  // One of two holds is left, so the next clearing must delete nothing.
  await endImport()
  await clearMadeFiles()
  expect(await files.exists(left)).toBe(true)
  await closePreview()
  await clearMadeFiles()
  expect(await files.exists(left)).toBe(false)
})
