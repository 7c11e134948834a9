/** The drafts that projects are kept in: one for each, with all of the project in it. */

import { create } from '@bufbuild/protobuf'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { VideoDraftGeneratedEvent } from '#app/events/video_draft_generated_event.ts'
import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import {
  deleteAllRes,
  deleteResFile,
  getSavePath,
  projectsWithFiles,
  VideoEditorResType,
} from '#app/pages/media/video_editor_res_utils.ts'
import * as SqliteHander from '#app/pages/video_editor/editing/drafts_table.ts'
import { withFoundMedia } from '#app/pages/video_editor/editing/found_media.ts'
import { unlessOpen } from '#app/pages/video_editor/editing/open_projects.ts'
import { files } from '#platform/files.ts'
import { changed } from '#proto/changed.ts'
import { type VideoProjectWrapper, VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { fromNumberedJson } from '#proto/numbered_json.ts'

/** Replaces the project's last draft, which stays as it was if this fails. */
export async function saveToDraftAction(project: VideoProjectWrapper): Promise<void> {
  const draft = changed(project, { modifyTime: BigInt(Date.now()) })
  const replaced = await SqliteHander.updateVideoDarft(draft)
  if (replaced === 0) await SqliteHander.insertVideoDarft(draft)
}

/**
 * Deletes the files of a project that its last draft does not name; all, where there is no draft. While
 * the project is open they stay.
 */
export const deleteUnsavedFiles = (projectId: bigint): Promise<void> =>
  unlessOpen(projectId, () => deleteUnnamedFiles(projectId))

async function deleteUnnamedFiles(projectId: bigint): Promise<void> {
  const draft = await SqliteHander.getVideoDarft(projectId)
  if (!draft) {
    await deleteAllRes(projectId)
    return
  }
  for (const type of [VideoEditorResType.Track, VideoEditorResType.Music]) {
    const folder = getSavePath(type, projectId)
    for (const name of await files.list(folder)) {
      // By the name alone: on an iPhone the path may be that of an earlier installation.
      const isNamed = draft.data.includes(`/${JSON.stringify(name).slice(1)}`)
      if (!isNamed) await deleteResFile(`${folder}/${name}`)
    }
  }
}

/**
 * Deletes the files of projects that have no draft and are not open: the app was ended before there was
 * anything to keep of them.
 */
export async function deleteAbandonedProjects(): Promise<void> {
  const projects = await projectsWithFiles()
  if (projects.length === 0) return
  const drafts = new Set(await SqliteHander.getVideoDarftIds())
  const mayBeWanted = await SqliteHander.mayHaveLostVideoDarft()
  for (const id of projects) {
    if (!drafts.has(id) && !mayBeWanted(id)) await deleteUnsavedFiles(id)
  }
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
  const projectId = BigInt(draft.darft_id)
  try {
    const project = fromNumberedJson(VideoProjectWrapperSchema, draft.data)
    // A damaged text must not name another project, which would be replaced or deleted in its place.
    return await withFoundMedia(changed(project, { projectId }))
  } catch (error) {
    addProduceExceptionLog('VideoEditorCacheModel', 'getProjectDraftList', String(error))
    return create(VideoProjectWrapperSchema, {
      projectId,
      videoType: draft.type,
      createTime: BigInt(draft.create_time),
      modifyTime: BigInt(draft.change_time),
    })
  }
}

/**
 * Deletes a project for good, with its draft and its files. The draft goes first: one without files
 * could not be opened. Files of an open project go when it is closed.
 */
export async function cleanProjectDraftAction({ projectId }: VideoProjectWrapper): Promise<void> {
  await SqliteHander.deleteVideoDarft(projectId)
  eventBus.fire(new VideoDraftGeneratedEvent(projectId))
  try {
    await deleteUnsavedFiles(projectId)
  } catch (error) {
    addProduceExceptionLog('VideoEditorResUtils', 'deleteAllResSync', String(error))
  }
}
