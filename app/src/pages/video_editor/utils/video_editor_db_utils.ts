/** The drafts that projects are kept in: one for each, with all of the project in it. */

import { create } from '@bufbuild/protobuf'
import * as SqliteHander from '#app/cache/sqlite_hander.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { VideoDraftGeneratedEvent } from '#app/events/video_draft_generated_event.ts'
import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import { withFoundMedia } from '#app/pages/video_editor/utils/found_media.ts'
import { deleteAllRes } from '#app/pages/video_editor/utils/video_editor_res_utils.ts'
import { changed } from '#proto/changed.ts'
import { type VideoProjectWrapper, VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { fromNumberedJson } from '#proto/numbered_json.ts'

/** Replaces the project's last draft, which stays as it was if this fails. */
export async function saveToDraftAction(project: VideoProjectWrapper): Promise<void> {
  const draft = changed(project, { modifyTime: BigInt(Date.now()) })
  const replaced = await SqliteHander.updateVideoDarft(draft)
  if (replaced === 0) await SqliteHander.insertVideoDarft(draft)
}

export const hasDraft = async (projectId: bigint): Promise<boolean> =>
  (await SqliteHander.getVideoDarft(projectId)) !== null

/** Whether the project's last draft needs this file. */
export async function isFileOfDraft(path: string, projectId: bigint): Promise<boolean> {
  const draft = await SqliteHander.getVideoDarft(projectId)
  return draft?.data.includes(JSON.stringify(path)) ?? false
}

/**
 * At most 20 projects from `offset` on, the last changed first. One that cannot be read comes without
 * its clips and without the engine's view of it, so that it can still be seen and deleted.
 */
export async function getProjectDraftList(offset: number): Promise<VideoProjectWrapper[]> {
  const drafts = await SqliteHander.getVideoDarftList(offset)
  return Promise.all(drafts.map(readProject))
}

async function readProject(draft: SqliteHander.VideoDarft): Promise<VideoProjectWrapper> {
  try {
    return await withFoundMedia(fromNumberedJson(VideoProjectWrapperSchema, draft.data))
  } catch (error) {
    addProduceExceptionLog('VideoEditorCacheModel', 'getProjectDraftList', String(error))
    return create(VideoProjectWrapperSchema, {
      projectId: BigInt(draft.darft_id),
      videoType: draft.type,
      createTime: BigInt(draft.create_time),
      modifyTime: BigInt(draft.change_time),
    })
  }
}

/**
 * Deletes a project for good, with its draft and its files. The draft goes first: one without files
 * could not be opened.
 */
export async function cleanProjectDraftAction({ projectId }: VideoProjectWrapper): Promise<void> {
  await SqliteHander.deleteVideoDarft(projectId)
  eventBus.fire(new VideoDraftGeneratedEvent())
  try {
    await deleteAllRes(projectId)
  } catch (error) {
    addProduceExceptionLog('VideoEditorResUtils', 'deleteAllResSync', String(error))
  }
}
