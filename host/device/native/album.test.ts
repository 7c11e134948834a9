/*
 * Drives the album through the calls of the app on a started device, and checks the outcome in its
 * files. Saving goes through loadFileToAlbum, which moves or copies a video and answers with an id
 * that itemPath turns back into a path. A refused save answers with status false and leaves an
 * existing source in place, while a path outside the app's folders rejects the call.
 */
import { expect, test, vi } from 'vitest'
import { albumFolderChannel, itemPath } from '#host/device/native/album_contract.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { checkAlbumId } from '#packages/plumo_album_search/index.ts'
import { createRpcClient } from '#packages/plumo_grpcx/index.ts'
import { shareVideo } from '#packages/plumo_share/index.ts'
import { files } from '#platform/files.ts'
import { hostService } from '#platform/host_service.ts'
import { VideoProjectChannel } from '#proto/gen/media_pb.js'

startDevice()
const { loadFileToAlbum, loadMvToSandBox } = createRpcClient(VideoProjectChannel)

test('videos of one name stand side by side in the album, and leave their old place', async () => {
  const paths = ['/external/res/film.mp4', '/documents/film.mp4', '/temporary/film.mp4']
  for (const path of paths) await files.writeText(path, path)
  const saved = await Promise.all(
    paths.map((path) => loadFileToAlbum({ path, deleteFile: path !== '/documents/film.mp4' })),
  )

  expect(saved.map(({ status }) => status)).toEqual([true, true, true])
  // The saves run at once, so which video gets which name is not fixed; the ids tell where each
  // went.
  const places = saved.map(({ albumId }) => itemPath(albumId))
  expect(await Promise.all(places.map(files.readText))).toEqual(paths)
  expect(await Promise.all(paths.map(files.exists))).toEqual([false, true, false])
  const names = await files.list('/external/album')
  expect(names).toEqual(expect.arrayContaining(['film.mp4', 'film_1.mp4', 'film_2.mp4']))

  const { albumId = '' } = saved[0] ?? {}
  const [path = ''] = places
  // This path lies in the album already, so the same id comes back and the file stays, in spite of
  // deleteFile.
  expect(await loadFileToAlbum({ path, deleteFile: true })).toMatchObject({ albumId })
  // The device keeps the saving time under the path, so the id is found at once; by its path the
  // film would count as missing for two seconds.
  expect(await checkAlbumId(albumId)).toBe(true)
  await files.remove(path)
  expect(await checkAlbumId(albumId)).toBe(false)
})

test('a film of the user is found by its id', async () => {
  const path = '/external/album/作品/42.mp4'
  await files.writeText(path, 'film')
  expect(await loadMvToSandBox({ mvId: '42' })).toMatchObject({ path })
  // The name without its extension has to match as a whole: 4 does not find 42.mp4.
  expect(await loadMvToSandBox({ mvId: '4' })).toMatchObject({ path: '' })
})

test('a video that cannot be saved is reported, and not lost', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const before = await files.list('/external/album')
  const missing = { path: '/external/nothing.mp4', deleteFile: true }
  expect(await loadFileToAlbum(missing)).toMatchObject({ status: false, albumId: '' })
  // A folder is no file, so findFile throws before anything is moved.
  expect(await loadFileToAlbum({ path: '/documents', deleteFile: true })).toMatchObject({
    status: false,
  })
  // roots.resolve throws here before the try block, so the call rejects instead of answering with
  // a status.
  await expect(loadFileToAlbum({ path: '/etc/hostname' })).rejects.toThrow('no path of this app')
  expect(await files.list('/external/album')).toEqual(before)
  expect(await files.exists('/documents')).toBe(true)
})

test('an album that the user has closed to the app takes nothing from it', async () => {
  const album = hostService(albumFolderChannel)
  const path = '/external/res/refused.mp4'
  await files.writeText(path, 'film')
  await album.openToApp(false)
  expect(await loadFileToAlbum({ path, deleteFile: true })).toMatchObject({ status: false })
  expect(await files.exists(path)).toBe(true)
  await album.openToApp(true)
  expect(await loadFileToAlbum({ path, deleteFile: true })).toMatchObject({ status: true })
})

test('a shared video stays and can be taken from the shared folder', async () => {
  await files.writeText('/external/res/cat.mp4', 'miaow')
  await shareVideo('/external/res/cat.mp4')
  expect(await files.readText('/external/shared/cat.mp4')).toBe('miaow')
  expect(await files.readText('/external/res/cat.mp4')).toBe('miaow')
  await expect(shareVideo('/external/res/dog.mp4')).rejects.toThrow('/external/res/dog.mp4')
})
