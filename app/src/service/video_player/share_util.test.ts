/*
 * Checks startToShare on a simulated iPhone, where a film has to be in the album before it can be
 * shared. The tests compare the album's listing before and after a film that is already there is
 * shared. Since startToShare returns at once, they poll the folder of shared films.
 */
import { expect, test } from 'vitest'
import { appearsInAlbum, findInAlbum } from '#app/cache/own_films.ts'
import { startToShare } from '#app/service/video_player/share_util.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { directories, files } from '#platform/files.ts'

startDevice({ platform: 'ios' })

test('an iPhone puts a film into its album once, however often it is shared', async () => {
  const video = { mvUrl: 'https://films.example/7.mp4', photoId: null }
  const shared = () => files.list(`${directories.external}/shared`)
  const film = `${directories.documents}/7.mp4`
  await files.writeText(film, 'film')
  startToShare(film, video.mvUrl)
  await expect.poll(shared).toHaveLength(1)
  const inAlbum = (await findInAlbum(video)) ?? ''
  const album = await files.list(`${directories.external}/album`)
  // A value without a leading slash counts as an album id and goes straight to shareVideo; a path
  // would pass through moveToAlbum again.
  startToShare(inAlbum, video.mvUrl)
  await expect.poll(shared).toHaveLength(2)
  expect(await files.list(`${directories.external}/album`)).toEqual(album)
})

test('an iPhone shares a film that it has put into its album after an export', async () => {
  const exported = `${directories.external}/album/VID_1.mp4`
  await files.write(exported, new Uint8Array(4))
  const album = await files.list(`${directories.external}/album`)
  await appearsInAlbum(exported, '42')
  // The export was recorded under the text '42'. This video has no mvUrl, so only its photoId 42n
  // can lead to the film.
  startToShare((await findInAlbum({ mvUrl: null, photoId: 42n })) ?? '', '42')
  await expect.poll(() => files.list(`${directories.external}/shared`)).toContainEqual('VID_1.mp4')
  expect(await files.list(`${directories.external}/album`)).toEqual(album)
})
