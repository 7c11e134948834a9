/*
 * Runs the table of drafts against the database of a started test device, through the same
 * functions that the editor calls. One test covers paging and order, the other the life of a
 * single row from a vain update to a second deletion. Both use the same table, and the second
 * looks up its draft by id only.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import * as SqliteHander from '#app/pages/video_editor/editing/drafts_table.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { fromNumberedJson } from '#proto/numbered_json.ts'

startDevice()

const project = (init: MessageInitShape<typeof VideoProjectWrapperSchema>) =>
  create(VideoProjectWrapperSchema, init)

// Since 7 and 45 share no factor, the 45 change times are 0 to 44, each once: id 1 gets 7, id 7
// gets 49 % 45 = 4. The expected order is therefore unambiguous, from 44 down to 0.
test('drafts are listed page by page, the last changed first', async () => {
  const ids = Array.from({ length: 45 }, (_, index) => BigInt(index))
  // Inserted at the same time, so that the first calls come while the database is being opened.
  await Promise.all(
    ids.map((id) =>
      // The order of the changes differs from that of the ids.
      SqliteHander.insertVideoDarft(project({ projectId: id, modifyTime: (id * 7n) % 45n })),
    ),
  )
  // The last offset equals the number of rows, which must give an empty page rather than a
  // failure.
  const pages = await Promise.all([0, 20, 40, 45].map(SqliteHander.getVideoDarftList))
  expect(pages.map(({ length }) => length)).toEqual([20, 20, 5, 0])
  expect(pages.flat().map(({ change_time }) => change_time)).toEqual(
    ids.map((id) => 44 - Number(id)),
  )
})

test('a project has a single draft, which an update replaces', async () => {
  // Beyond 2 ** 53, so an id that passed through a plain number would lose its final 1.
  const projectId = 2n ** 60n + 1n
  const first = project({ projectId, title: '草稿', createTime: 1_700_000_000_000n })
  // It has no title or creation time, so the checks below show that an update replaces the row
  // instead of merging into it.
  const second = project({ projectId, videoType: 2, modifyTime: 9n, trackAssets: [{ speed: 0.5 }] })
  expect(await SqliteHander.updateVideoDarft(first)).toBe(0)
  expect(await SqliteHander.getVideoDarft(projectId)).toBeNull()
  expect(await SqliteHander.insertVideoDarft(first)).toBe(projectId)
  await expect(SqliteHander.insertVideoDarft(second)).rejects.toThrow('UNIQUE constraint failed')

  expect(await SqliteHander.updateVideoDarft(second)).toBe(1)
  const draft = await SqliteHander.getVideoDarft(projectId)
  expect(draft).toMatchObject({ darft_id: projectId, type: 2, create_time: 0, change_time: 9 })
  expect(fromNumberedJson(VideoProjectWrapperSchema, draft?.data ?? '')).toEqual(second)

  expect(await SqliteHander.deleteVideoDarft(projectId)).toBe(1)
  expect(await SqliteHander.deleteVideoDarft(projectId)).toBe(0)
})
