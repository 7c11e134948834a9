/** The projects that the user keeps as drafts on this phone, the last changed first. */

import { eventBus } from '#app/events/event_bus_hub.ts'
import { VideoDraftGeneratedEvent } from '#app/events/video_draft_generated_event.ts'
import { OwnList } from '#app/pages/mine/bloc/own_list.ts'
import { kDraftPageSize } from '#app/pages/video_editor/editing/drafts_table.ts'
import {
  cleanProjectDraftAction,
  getProjectDraftList,
} from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import type { Answer } from '#app/service/network/server_call.ts'
import * as QLog from '#app/utils/q_log.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

export class MineDraftBloc extends OwnList<VideoProjectWrapper> {
  constructor() {
    super()
    eventBus.on(VideoDraftGeneratedEvent).subscribe(({ deletedId }) => {
      if (deletedId === undefined) unawaited(this.getNewData(), 'reading the drafts')
      else this.takeOut(({ projectId }) => projectId === deletedId)
    })
  }

  /** Contains the time, since another window may save a deleted project as a draft again. */
  override idOf({ projectId, modifyTime }: VideoProjectWrapper) {
    return `${projectId} ${modifyTime}`
  }

  /** After a change the list is read again as a single page of its present length. */
  protected override async readPage(page: number) {
    const shown = this.items.length
    const drafts: VideoProjectWrapper[] = []
    let found: readonly VideoProjectWrapper[]
    do {
      found = await getProjectDraftList(page === 1 ? drafts.length : shown)
      drafts.push(...found)
    } while (page === 1 && found.length === kDraftPageSize && drafts.length < shown)
    return { data: drafts }
  }

  protected override isLastPage(page: readonly VideoProjectWrapper[]): boolean {
    return page.length % kDraftPageSize !== 0
  }

  protected override async deleteForGood(project: VideoProjectWrapper): Promise<Answer<void>> {
    try {
      return { data: await cleanProjectDraftAction(project) }
    } catch (error) {
      QLog.e(`a draft cannot be deleted: ${error}`)
      return { failure: { message: '删除失败', offline: false } }
    }
  }
}
