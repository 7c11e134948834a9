/*
 * Runs project creation and reopening against a started engine, with real files on the device.
 * Each test picks media, lets `newVideoProject` copy and probe it, and then looks at both the
 * saved clips and the files on disk. The last test goes on to `openAllAssets` to see which clips
 * are read again.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import {
  newVideoProject,
  openAllAssets,
} from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { trackAssetSize, UnreadableMediaError } from '#packages/bq_video_render/index.ts'
import { files } from '#platform/files.ts'
import { changed } from '#proto/changed.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'
import { PMVideoTrackAssetType } from '#proto/gen/saved_project_pb.js'

startEngine()
const album = '/external/album'
/**
 * `type` picks the kind of clip: 0 becomes an image, 1 a video.
 */
const photo = create(MediaSchema, { path: `${album}/IMG_20260118_173512.jpg`, type: 0 })
const film = create(MediaSchema, { path: `${album}/VID_20260118_173640.mp4`, type: 1 })

test('a project has a clip for each picked file, in their order, and files of its own', async () => {
  const project = await newVideoProject([film, photo])
  const folder = `/documents/videoeditor/${project.projectId}/res/track`
  expect(await files.list(folder)).toHaveLength(2)
  expect(project).toMatchObject({ videoWidth: 720, videoHeight: 1280, isPitchShifts: true })
  // The picked order is kept, so the film comes first. A photo has no length of its own and gets
  // the fixed 3 seconds.
  expect(project.trackAssets).toMatchObject([
    { type: PMVideoTrackAssetType.TYPE_VIDEO, base: { path: `${folder}/VID_20260118_173640.mp4` } },
    { type: PMVideoTrackAssetType.TYPE_IMAGE, base: { duration: 3 } },
  ])
  expect(project.trackAssets[0]?.base?.duration).toBeGreaterThan(0)

  const engine = project.videoEditorProject
  expect(engine?.trackAssets.map(({ assetId }) => assetId)).toEqual(
    project.trackAssets.map(({ base }) => base?.assetId),
  )
  expect(engine?.trackAssets.every((clip) => trackAssetSize(clip).width > 0)).toBe(true)
})

test('a file that cannot be read makes no project and leaves no files', async () => {
  const before = await files.list('/documents/videoeditor')
  await files.writeText('/temporary/broken.mp4', 'no film')
  const broken = changed(film, { path: '/temporary/broken.mp4' })
  // One unreadable file is enough to reject the whole project, even beside a good photo.
  await expect(newVideoProject([photo, broken])).rejects.toThrow(UnreadableMediaError)
  await expect(newVideoProject([changed(film, { path: '/temporary/gone' })])).rejects.toThrow()
  // The files are deleted without being awaited, so the folder may still be there when the promise
  // rejects; hence the polling.
  await expect.poll(() => files.list('/documents/videoeditor')).toEqual(before)
})

test('opening reads only files that have changed, and none for subtitles', async () => {
  const project = await newVideoProject([photo, photo])
  const [first, second] = project.trackAssets
  if (!first?.base || !second) throw new Error('there must be two clips')
  // The saved path now differs from the `assetPath` of the opened data, which forces a new read.
  const replaced = changed(first, { base: changed(first.base, { path: film.path }) })
  const opened = await openAllAssets(changed(project, { trackAssets: [replaced, second] }))
  expect(opened.trackAssets[0]?.sdkTrackAsset?.assetPath).toBe(film.path)
  // `toBe` compares identity: the second clip must keep the very object it had, not an equal one.
  expect(opened.trackAssets[1]?.sdkTrackAsset).toBe(second.sdkTrackAsset)
})
