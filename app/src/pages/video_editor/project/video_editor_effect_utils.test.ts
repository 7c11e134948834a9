/*
 * Checks which subfolder of an effect is chosen for an aspect ratio.
 */
import { expect, test } from 'vitest'
import { getAE2AssetDir } from '#app/pages/video_editor/project/video_editor_effect_utils.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'

startDevice()

// For 9 / 16, 1x1 is 0.44 away and 16x9 is 1.22 away. Comparisons with NaN are false, so that row
// finds no folder.
test.each([
  [9 / 16, ['1x1', '16x9'], '1x1'],
  [9 / 16, ['3x4', '9x16'], '9x16'],
  [16 / 9, ['9x16', '4x3', 'pictures'], '4x3'],
  [9 / 16, ['pictures'], undefined],
  [9 / 16, [], undefined],
  [Number.NaN, ['1x1'], undefined],
])('for an aspect ratio of %f an effect with %j uses %s', async (ratio, folders, chosen) => {
  const effect = `/documents/effects/${crypto.randomUUID()}`
  for (const name of folders) await files.makeDirectory(`${effect}/${name}`)
  expect(await getAE2AssetDir(ratio, effect)).toBe(chosen && `${effect}/${chosen}`)
})
