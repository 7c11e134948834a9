/** Stores projects as drafts, and deletes files that no draft needs. */

import { create } from '@bufbuild/protobuf'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { VideoDraftGeneratedEvent } from '#app/events/video_draft_generated_event.ts'
import {
  addProduceExceptionLog,
  reportFailure,
  reportingFailure,
} from '#app/logger/produce_report/produce_report_util.ts'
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

/** Replaces the project's draft. If this fails, the old draft is kept. */
export async function saveToDraftAction(
  project: VideoProjectWrapper,
  modifyTime = BigInt(Date.now()),
): Promise<void> {
  const draft = changed(project, { modifyTime })
  const replaced = await SqliteHander.updateVideoDarft(draft)
  if (replaced === 0) await SqliteHander.insertVideoDarft(draft)
}

/**
 * Deletes the files of a project that its draft does not name, or all files if it has no draft.
 * Does nothing while the project is open.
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
      // Compares names only, since an iPhone moves the folder with each installation.
      const isNamed = draft.data.includes(`/${JSON.stringify(name).slice(1)}`)
      if (!isNamed) await deleteResFile(`${folder}/${name}`)
    }
  }
}

/**
 * Deletes the files of projects that have no draft and are not open. They remain when the phone
 * ends the app before a draft was stored.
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
 * A page of drafts from `offset` on, the last changed first. An unreadable one comes without its
 * clips, so that it can still be seen and deleted.
 */
export async function getProjectDraftList(offset: number): Promise<VideoProjectWrapper[]> {
  const drafts = await reportingFailure(
    'VideoEditorCacheModel',
    'getProjectDraftList',
    SqliteHander.getVideoDarftList(offset),
  )
  return Promise.all(drafts.map(readForList))
}

/**
 * The draft as it is stored by now, since the list that shows it may be older. Rejects if it cannot
 * be read.
 */
export async function latestDraft(
  shown: VideoProjectWrapper,
  stored: SqliteHander.VideoDarft | null,
): Promise<VideoProjectWrapper> {
  const isOld = stored !== null && BigInt(stored.change_time) !== shown.modifyTime
  return isOld ? readProject(stored) : shown
}

async function readProject(draft: SqliteHander.VideoDarft): Promise<VideoProjectWrapper> {
  const project = fromNumberedJson(VideoProjectWrapperSchema, draft.data)
  // A damaged text may name another project, which would then be replaced or deleted.
  const projectId = BigInt(draft.darft_id)
  const modifyTime = BigInt(draft.change_time)
  return withFoundMedia(changed(project, { projectId, modifyTime }))
}

async function readForList(draft: SqliteHander.VideoDarft): Promise<VideoProjectWrapper> {
  try {
    return await readProject(draft)
  } catch (error) {
    reportFailure('VideoEditorCacheModel', 'getProjectDraftList', error)
    return create(VideoProjectWrapperSchema, {
      projectId: BigInt(draft.darft_id),
      videoType: draft.type,
      createTime: BigInt(draft.create_time),
      modifyTime: BigInt(draft.change_time),
    })
  }
}

/**
 * Deletes a project with its draft and its files. The draft is deleted first, since it could not be
 * opened without the files. The files of an open project are deleted when it closes.
 */
export async function cleanProjectDraftAction({ projectId }: VideoProjectWrapper): Promise<void> {
  await reportingFailure(
    'VideoEditorCacheModel',
    'deleteProjectDraft',
    SqliteHander.deleteVideoDarft(projectId),
  )
  eventBus.fire(new VideoDraftGeneratedEvent(projectId))
  try {
    await deleteUnsavedFiles(projectId)
  } catch (error) {
    addProduceExceptionLog('VideoEditorResUtils', 'deleteAllResSync', String(error))
  }
}
