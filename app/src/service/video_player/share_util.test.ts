import { expect, test } from 'vitest'
import { findInAlbum } from '#app/cache/own_films.ts'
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
  expect(await files.readText(inAlbum)).toBe('film')

  const album = await files.list(`${directories.external}/album`)
  startToShare(inAlbum, video.mvUrl)
  await expect.poll(shared).toHaveLength(2)
  expect(await files.list(`${directories.external}/album`)).toEqual(album)
})
