/*
 * Runs the draft functions against one simulated device whose files and database all the tests
 * share. Each test saves projects under ids of its own, then damages rows, writes stray files or
 * holds a project open, and checks which drafts and folders survive. The order of the tests
 * matters: later ones count on the drafts and folders that earlier ones leave behind.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { expect, test, vi } from 'vitest'
import { getSavePath, VideoEditorResType } from '#app/pages/media/video_editor_res_utils.ts'
import * as SqliteHander from '#app/pages/video_editor/editing/drafts_table.ts'
import { holdProject } from '#app/pages/video_editor/editing/open_projects.ts'
import {
  cleanProjectDraftAction,
  deleteAbandonedProjects,
  deleteUnsavedFiles,
  getProjectDraftList,
  saveToDraftAction,
} from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import type { ProjectElement } from '#app/pages/video_editor/project/project_element.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { Database } from '#platform/database.ts'
import { files } from '#platform/files.ts'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'

const device = startDevice()
const project = (init: MessageInitShape<typeof VideoProjectWrapperSchema>) =>
  create(VideoProjectWrapperSchema, init)
const { Assets, Track, Music } = VideoEditorResType
/**
 * A clip whose file is lost comes back with this path in place of its own.
 */
const placeholder = `${getSavePath(Assets)}/video_editor_lost_2.webp`

test('a saved project is restored after a restart, with replacements for lost files', async () => {
  const file = (name: string, type = Track) => `${getSavePath(type, 7n)}/${name}`
  const [clip, song, voice, effect] = [
    file('a.mp4'),
    file('b.m4a', Music),
    file('c.m4a'),
    '/documents/effect',
  ]
  await Promise.all([clip, song, voice, placeholder].map((path) => files.writeText(path, '')))
  await files.makeDirectory(effect)
  const element = (path: string) => ({ base: { path, assetId: 1n } })
  // Each kind of element has a lost file, to show the different treatment: a lost clip keeps its
  // place in the track, while lost sounds and effects are dropped.
  const saved = project({
    projectId: 7n,
    videoWidth: 1280,
    videoHeight: 720,
    trackAssets: [element(clip), element(file('lost.mp4'))],
    audioAssets: [
      { type: 3, ...element(file('lost.m4a')) },
      { type: 1, ...element(song) },
      { type: 3, ...element(voice) },
    ],
    videoEffects: [element('/documents/lost effect'), { base: { path: effect } }],
    coverModel: { ...element(file('lost.png')), coverTimeInSDK: 2 },
  })
  await saveToDraftAction(saved)
  // The second save finds a row to update. If it inserted another one, `others` below would not be
  // empty.
  await saveToDraftAction(saved)
  await device.restart()

  const [opened, ...others] = await getProjectDraftList(0)
  expect(others).toEqual([])
  const paths = (elements: readonly ProjectElement[] = []) => elements.map(({ base }) => base?.path)
  expect(paths(opened?.trackAssets)).toEqual([clip, placeholder])
  expect(paths(opened?.audioAssets)).toEqual([song, voice])
  expect(paths(opened?.videoEffects)).toEqual([effect])
  // The effect was saved without an assetId, so the positive one must have been given to it while
  // the draft was read.
  expect(opened?.videoEffects[0]?.base?.assetId).toBeGreaterThan(0n)
  // The cover loses its time of 2 along with its picture and comes back as an empty message.
  expect(opened?.coverModel).toEqual(project({ coverModel: {} }).coverModel)

  // Written after the save, so the draft does not name it. It is the one file that has to go.
  await files.writeText(file('new.png'), '')
  await deleteUnsavedFiles(7n)
  expect(await files.list(getSavePath(Track, 7n))).toEqual(['a.mp4', 'c.m4a'])
  expect(await files.list(getSavePath(Music, 7n))).toEqual(['b.m4a'])
})

test('a failed save keeps the last draft', async () => {
  await saveToDraftAction(project({ projectId: 8n, title: '第一' }))
  const broken = project({ projectId: 8n, title: '第二', duration: Number.NaN })
  // The row is replaced by an update and not deleted beforehand, so a save that throws leaves the
  // text with the first title.
  await expect(saveToDraftAction(broken)).rejects.toThrow()
  const draft = await SqliteHander.getVideoDarft(8n)
  expect(draft?.data).toContain('第一')
})

test('a draft that cannot be read keeps its place in the list and can be deleted', async () => {
  await saveToDraftAction(project({ projectId: 9n, createTime: 5n }))
  const database = await Database.open('/databases/vela.db')
  // The text breaks off after a key, so it cannot be parsed and the entry is built from the
  // columns of the row alone. A change time of 2 ** 45, about 35 trillion milliseconds, lies far
  // beyond Date.now() and puts the row first in the list.
  await database.run('UPDATE darft SET data = \'{"19":\', change_time = ? WHERE darft_id = 9', [
    2 ** 45,
  ])
  const [unreadable, ...readable] = await getProjectDraftList(0)
  expect(unreadable).toEqual(
    project({ projectId: 9n, videoType: 0, createTime: 5n, modifyTime: 2n ** 45n }),
  )
  // These are drafts 7 and 8 from the tests above.
  expect(readable).toHaveLength(2)

  await files.writeText(`${getSavePath(Track, 9n)}/a.mp4`, '')
  // 90 begins with the digit of the deleted project 9, so a deletion that matched folders by
  // prefix would take it too.
  await files.writeText(`${getSavePath(Track, 90n)}/a.mp4`, '')
  if (unreadable) await cleanProjectDraftAction(unreadable)
  expect(await SqliteHander.getVideoDarft(9n)).toBeNull()
  expect(await files.list('/documents/videoeditor')).toEqual(['7', '90', 'tmp'])
})

test('deleting a draft whose text names another project does not delete that one', async () => {
  await saveToDraftAction(project({ projectId: 11n, title: '别动' }))
  await saveToDraftAction(project({ projectId: 12n }))
  const database = await Database.open('/databases/vela.db')
  // Row 12 now holds the text of project 11. Reading takes the id from the row and not from the
  // text, so the deletion must hit 12. The late change time makes it the first entry again.
  await database.run(
    'UPDATE darft SET change_time = ?, data = (SELECT data FROM darft WHERE darft_id = 11) WHERE darft_id = 12',
    [2 ** 45],
  )
  const [damaged] = await getProjectDraftList(0)
  if (damaged) await cleanProjectDraftAction(damaged)
  expect(await SqliteHander.getVideoDarft(12n)).toBeNull()
  expect(await SqliteHander.getVideoDarft(11n)).not.toBeNull()
})

test('the files of a project without a draft are deleted, but not while it is open', async () => {
  await saveToDraftAction(project({ projectId: 20n }))
  // 20 has a draft, 21 has none, and 22 has none but is held open below. Only 21 counts as
  // abandoned.
  for (const id of [20n, 21n, 22n]) await files.writeText(`${getSavePath(Track, id)}/a.mp4`, '')
  const close = await holdProject(22n)
  await deleteAbandonedProjects()
  const left = await files.list('/documents/videoeditor')
  expect(left).toEqual(expect.arrayContaining(['20', '22', 'tmp']))
  expect(left).not.toContain('21')

  // Deleting an open project spares its files. Closing it does not remove them in this test, so
  // deleteUnsavedFiles is called afterwards and, finding no draft, clears the whole folder.
  await cleanProjectDraftAction(project({ projectId: 22n }))
  expect(await files.exists(`${getSavePath(Track, 22n)}/a.mp4`)).toBe(true)
  await close()
  await deleteUnsavedFiles(22n)
  expect(await files.list('/documents/videoeditor')).not.toContain('22')
})

test('a film that is open in another browser keeps its files until that browser has gone', async () => {
  const clip = `${getSavePath(Track, 23n)}/a.mp4`
  const gone = new AbortController()
  // Nothing but the phone joins the two browsers.
  vi.resetModules()
  // After the reset these imports yield fresh modules with a state of their own, while the
  // functions imported at the top keep theirs. Both are loaded after the same reset, so that this
  // holdProject uses the link connected below.
  const browser = {
    ...(await import('#platform/host_link.ts')),
    ...(await import('#app/pages/video_editor/editing/open_projects.ts')),
  }
  browser.connectHost(device.connect(gone.signal))
  // Not awaited until the first check is over: the files must be kept even while the hold is still
  // being taken.
  const opening = browser.holdProject(23n)
  await files.writeText(clip, '')
  await deleteAbandonedProjects()
  expect(await files.exists(clip)).toBe(true)

  await opening
  // The browser vanishes without calling the function that closes the project, so the end of its
  // connection alone has to release the hold.
  gone.abort()
  await deleteAbandonedProjects()
  expect(await files.exists(clip)).toBe(false)
})

test('the files of a draft that was lost with a damaged database are kept', async () => {
  await saveToDraftAction(project({ projectId: 30_000n }))
  await files.writeText(`${getSavePath(Track, 30_000n)}/a.mp4`, '')
  await device.restart() // Windows lets nobody replace an open file
  await files.writeText('/databases/vela.db', 'no database. '.repeat(1000))
  // With the database unreadable no draft is known, and every folder would look abandoned. Only
  // the check for drafts that may have been lost keeps this one.
  await deleteAbandonedProjects()
  expect(await getProjectDraftList(0)).toEqual([])
  expect(await files.list('/documents/videoeditor')).toContain('30000')
})
