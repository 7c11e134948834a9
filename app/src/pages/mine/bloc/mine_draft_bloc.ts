/** The projects that the user keeps as drafts on this phone, the last changed first. */

import { PagedList } from '#app/blocs/paged_list.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { VideoDraftGeneratedEvent } from '#app/events/video_draft_generated_event.ts'
import { getProjectDraftList } from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** As many as one look into the database gives. */
const pageSize = 20

export class MineDraftBloc extends PagedList<VideoProjectWrapper> {
  constructor() {
    super()
    eventBus
      .on(VideoDraftGeneratedEvent)
      .subscribe(() => unawaited(this.getNewData(), 'reading the drafts'))
  }

  protected override async requestPage(page: number) {
    return { data: await getProjectDraftList(page === 1 ? 0 : this.items.length) }
  }

  protected override isLastPage(page: readonly VideoProjectWrapper[]): boolean {
    return page.length < pageSize
  }
}
