import { expect, test } from 'vitest'
import {
  clearMadeFiles,
  keepMadeFiles,
  transCodeFolder,
} from '#app/pages/media/transcode/made_files.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'

startDevice()

test('files of an open template are kept, leftovers of an ended app are deleted', async () => {
  const left = `${transCodeFolder()}/left.mp4`
  await files.writeText(left, 'a film')
  let close = () => {}
  const preview = keepMadeFiles(() => new Promise<void>((resolve) => (close = resolve)))
  await keepMadeFiles(async () => {})
  await clearMadeFiles()
  expect(await files.exists(left)).toBe(true)
  close()
  await preview
  await clearMadeFiles()
  expect(await files.exists(left)).toBe(false)
})
