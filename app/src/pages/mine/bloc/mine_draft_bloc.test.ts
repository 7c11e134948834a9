/*
 * Runs the drafts list against a real drafts table on a test device, and checks its length and
 * order through paging, deletions and a change. The database helpers are spied on but keep their
 * behaviour, so the test can also count reads and finished deletions.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test, vi } from 'vitest'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { VideoDraftGeneratedEvent } from '#app/events/video_draft_generated_event.ts'
import { MineDraftBloc } from '#app/pages/mine/bloc/mine_draft_bloc.ts'
import { insertVideoDarft, updateVideoDarft } from '#app/pages/video_editor/editing/drafts_table.ts'
import * as VideoEditorDBUtils from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'

vi.mock('#app/pages/video_editor/editing/video_editor_db_utils.ts', { spy: true })
startDevice()

/**
 * By default a higher id also means a later change, so the newest draft is the one with the
 * highest id.
 */
const draft = (id: number, modifyTime = id) =>
  create(VideoProjectWrapperSchema, { projectId: BigInt(id), modifyTime: BigInt(modifyTime) })

test('a long list of drafts keeps its length when drafts are deleted or changed', async () => {
  for (let id = 1; id <= 45; id++) await insertVideoDarft(draft(id))
  const drafts = new MineDraftBloc()
  const ids = () => drafts.content.value.items.map(({ projectId }) => Number(projectId))
  const newestFirst = Array.from({ length: 45 }, (_, index) => 45 - index)
  await drafts.getNewData()
  expect(ids()).toEqual(newestFirst.slice(0, 20))
  const late = drafts.getMoreData()
  // From the back, so that a removal does not shift the next index. They hold the drafts 27, 28
  // and 29, as index 0 holds 45.
  for (const index of [18, 17, 16]) {
    const item = drafts.content.value.items[index]
    if (item) drafts.deleteVideo(item)
  }
  await late
  await drafts.getMoreData()
  const left = newestFirst.filter((id) => id < 27 || id > 29)
  expect(ids()).toEqual(left)
  expect(drafts.content.value.noMore).toBe(true)

  const reads = vi.mocked(VideoEditorDBUtils.getProjectDraftList)
  reads.mockClear()
  const [, second] = drafts.content.value.items
  if (second) drafts.deleteVideo(second)
  // Three deletions from above and this one.
  await vi.waitFor(
    () => expect(VideoEditorDBUtils.cleanProjectDraftAction).toHaveResolvedTimes(4),
    60_000,
  )
  expect(ids()).toEqual(left.filter((id) => id !== 44))
  expect(reads).not.toHaveBeenCalled()

  // Draft 1 becomes the newest. All 41 drafts have to come back, so the bloc reads at offsets 0,
  // 20 and 40.
  await updateVideoDarft(draft(1, 100))
  eventBus.fire(new VideoDraftGeneratedEvent())
  await expect.poll(ids).toEqual([1, ...left.filter((id) => id !== 44 && id !== 1)])
})
