/*
 * Checks how picked media get into the folder of a project, and how they are found there again
 * once the app's own folder has moved. The tests share one device and its files, and keep apart by
 * using project numbers of their own. The first test must stay first, since it expects no other
 * project to be left, and the tests from the first restart on run as on an iPhone.
 */
import { create } from '@bufbuild/protobuf'
import { beforeAll, expect, test, vi } from 'vitest'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import {
  copySource,
  deleteAllRes,
  fileFinder,
  findEffect,
  getSavePath,
  saveMediaToApp,
  VideoEditorResType,
} from '#app/pages/media/video_editor_res_utils.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'

const device = startDevice()
const recording = create(MediaSchema, { path: '/temporary/voice.m4a', name: 'voice' })
// Written once for all tests: saving has to copy the recording and leave the original, or the next
// save would find nothing.
beforeAll(() => files.writeText(recording.path, 'la la la'))

test('recordings with one name are all kept; files of the project are not copied', async () => {
  // Each of the 60 saves has to find a name of its own, though all bring the same file. Without
  // `addResID`, as below, the plain name is kept.
  for (let count = 0; count < 60; count += 1) {
    await saveMediaToApp([recording], 42n, { addResID: true })
  }
  const folder = '/documents/videoeditor/42/res/track'
  expect(await files.list(folder)).toHaveLength(60)
  const [saved] = await saveMediaToApp([recording], 42n)
  expect(saved).toMatchObject({ path: `${folder}/voice.m4a`, name: 'voice' })
  // A file that already lies in the project comes back unchanged, with no second copy.
  expect(saved && (await saveMediaToApp([saved], 42n))).toEqual([saved])

  await saveMediaToApp([recording], 43n)
  await deleteAllRes(42n)
  expect(await files.list('/documents/videoeditor')).toEqual(['43'])
})

test('a file made for the import is moved into the project, even if picked twice', async () => {
  // Without a project number the path lies outside any project. Files from there are moved, not
  // copied, so the second pick finds its source gone and must still lead to the moved file.
  const path = `${getSavePath(VideoEditorResType.Track)}/clip.mp4`
  await files.writeText(path, 'a film')
  const picked = create(MediaSchema, { path })
  const saved = await saveMediaToApp([picked, picked], 45n)
  expect(saved.map((media) => media.path)).toEqual(
    Array(2).fill(`${getSavePath(VideoEditorResType.Track, 45n)}/clip.mp4`),
  )
  expect(await saveMediaToApp([picked], 45n)).toEqual([saved[0]])
  expect(await files.readText(saved[0]?.path ?? '')).toBe('a film')
  expect(await files.exists(path)).toBe(false)
})

test('a file is never replaced by another one with the same name', async () => {
  const songs = ['/temporary/7/audio.m4a', '/temporary/8/audio.m4a']
  // The texts differ in length, one `la ` and two, so a mix-up of the two songs would show.
  for (const [place, path] of songs.entries()) await files.writeText(path, 'la '.repeat(place + 1))
  const taken: string[] = []
  // One after the other, each song twice: the third copy has the source of the first and must
  // yield its path, not a new file.
  for (const path of [...songs, ...songs]) taken.push(await copySource(path, 46n))
  expect(await Promise.all(taken.slice(0, 2).map(files.readText))).toEqual(['la ', 'la la '])
  expect(taken[2]).toBe(taken[0])
})

test('files are kept apart and found again if their names differ only in case', async () => {
  const songs = ['/temporary/7/song.m4a', '/temporary/8/SONG.m4a']
  // Each file contains its own path, which tells the two apart after copying.
  for (const path of songs) await files.writeText(path, path)
  for (const song of songs) {
    const taken = await copySource(song, 47n)
    expect(await files.readText(taken)).toBe(song)
    expect(await fileFinder()(taken, VideoEditorResType.Music, 47n)).toBe(taken)
  }
})

test('rejects if a file cannot be copied', async () => {
  const gone = create(MediaSchema, { path: '/temporary/gone.mp4' })
  // One missing file rejects the whole call, even though the recording before it can be copied.
  await expect(saveMediaToApp([recording, gone], 44n)).rejects.toThrow('gone.mp4')
})

test('on an iPhone a project finds its files after the app has moved', async () => {
  const { Track, Music } = VideoEditorResType
  await files.writeText(`${getSavePath(Track, 5n)}/new.mp4`, '')
  // A second place where tracks of project 5 are looked for, with the number at the end of the
  // path.
  await files.writeText('/documents/res/track/5/old.mp4', '')
  await files.writeText(`${getSavePath(Music, 5n)}/song.m4a`, '')
  const find = (path: string, type: VideoEditorResType) => fileFinder()(path, type, 5n)
  // Before the restart as an iPhone, a path that no longer exists is not looked up by its file
  // name.
  expect(await find('/var/old app/new.mp4', Track)).toBeUndefined()

  await device.restart({ platform: 'ios' })
  expect(await find('/var/old app/new.mp4', Track)).toBe(`${getSavePath(Track, 5n)}/new.mp4`)
  expect(await find('/documents/gone/old.mp4', Track)).toBe('/documents/res/track/5/old.mp4')
  expect(await find('/documents/gone/song.m4a', Music)).toBe(`${getSavePath(Music, 5n)}/song.m4a`)
  // The type limits the search: the song lies in the music folder, so it is not found as a track.
  expect(await find('/documents/gone/song.m4a', Track)).toBeUndefined()
  expect(await find('', Track)).toBeUndefined()
})

test('on an iPhone an effect is found after the app has moved, and is lost if that fails', async () => {
  await device.restart({ platform: 'ios' })
  const effect = '/support/Caches/resource_file/obj/glow'
  await files.makeDirectory(effect)
  expect(await findEffect('/var/old app/glow')).toBe(effect)
  const ask = vi.spyOn(platformApiChannelApi, 'getiOSSanBoxPath')
  // Fails a single call. The effect still exists, so the result shows that the error ends as
  // `undefined` and not as a rejection.
  ask.mockRejectedValueOnce(new Error('no such folder'))
  expect(await findEffect('/var/old app/glow')).toBeUndefined()
})
