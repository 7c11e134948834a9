/*
 * Looks at the sample album of a started phone from two sides: through the album service, as the
 * app sees it, and on the disk below the data folder. The tests share one device and run in order.
 * The last one deletes the newest item and restarts the phone, so a test that needs the full set
 * belongs before it.
 */
import { stat } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { albumFolderChannel } from '#host/device/native/album_contract.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'
import { hostService } from '#platform/host_service.ts'

const { dataFolder, restart } = startDevice()
const album = hostService(albumFolderChannel)

test('a new phone has photos and films of all kinds, dated as they are named', async () => {
  const items = await album.items('', 0, 100)
  // Leaves only the date and time, so that photos and films sort together:
  // "VID_20260118_173640.mp4" becomes "20260118_173640".
  const names = items.map(({ path }) => path.replace(/.*_(\d+_\d+)\.\w+$/, '$1'))
  expect(names.length).toBeGreaterThan(24)
  expect(names).toEqual(names.toSorted().reverse())
  // Months count from 0, so this is 4 July 2025, in local time as `dateIn` reads it.
  expect(new Date(items.at(-1)?.created ?? 0)).toEqual(new Date(2025, 6, 4, 0, 12, 10))

  const [, products] = await album.albums()
  expect(products).toMatchObject({ albumId: '产品', assetsCount: 3 })
  const find = (name: string) => items.find(({ path }) => path === `/external/album/${name}`)
  const upright = { width: 720, height: 1280 }
  expect(find('VID_20260118_173640.mp4')).toMatchObject({ ...upright, duration: 8290 })
  expect(find('VID_20260502_062015.mp4')).toMatchObject({ ...upright, duration: 4000 })
  expect(find('IMG_20260504_224756.jpg')).toMatchObject({ width: 1080, height: 1440 })
  expect(find('VID_20260815_190140.mp4')?.duration).toBeGreaterThan(180_000)
})

// Windows has them only by a call that Node lacks.
const hasSparseFiles = process.platform !== 'win32'

test.runIf(hasSparseFiles)('films of any size take little room', async () => {
  const large = [
    { name: 'VID_20250719_051230.mp4', moreThan: 200 * 1024 ** 2 },
    { name: 'VID_20250816_083305.mp4', moreThan: 1024 ** 3 },
  ]
  const items = await album.items('', 0, 100)
  for (const { name, moreThan } of large) {
    const path = `/external/album/${name}`
    const { size, blocks } = await stat(join(dataFolder, 'files', path))
    expect(size).toBeGreaterThan(moreThan)
    // `size` includes the hole at the end of the film, while `blocks` counts, in units of 512
    // bytes, what the disk really holds.
    expect(blocks * 512).toBeLessThan(1024 ** 2)
    expect(items.find((item) => item.path === path)?.duration).toBe(6000)
  }
})

test('samples are not brought back once deleted', async () => {
  const [newest, ...others] = await album.items('', 0, 100)
  await files.remove(newest?.path ?? '')
  await restart()
  // The folder outlives the restart, and `fillNewAlbum` leaves an existing folder alone.
  expect(await album.items('', 0, 100)).toEqual(others)
})
