/*
 * Checks both sides of the clean-up before the app starts: the first call deletes what was left
 * and marks the folder as in use, so the second call leaves it alone.
 */
import { expect, test } from 'vitest'
import { emptyTemporaryFiles } from '#host/page/temporary_files.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'
import { hostLink } from '#platform/host_link.ts'

startDevice()

test('the app finds no temporary files from before, but those of another window stay', async () => {
  const film = '/temporary/parts/film'
  await files.writeText(film, 'left by an app that was ended')
  await emptyTemporaryFiles(hostLink)
  expect(await files.exists(film)).toBe(false)

  await files.writeText(film, 'being written')
  await emptyTemporaryFiles(hostLink)
  expect(await files.exists(film)).toBe(true)
})
