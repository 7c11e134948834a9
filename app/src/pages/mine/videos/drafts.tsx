/** The tab with the projects that the user keeps as drafts. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { MineDraftBloc } from '#app/pages/mine/bloc/mine_draft_bloc.ts'
import styles from '#app/pages/mine/videos/drafts.module.css'
import { MineList } from '#app/pages/mine/videos/mine_list.tsx'
import { VideoCard } from '#app/pages/mine/videos/video_card.tsx'
import { openVideoEditorFromDraft } from '#app/routers/video_editor_pages.ts'
import { askToDeleteVideo } from '#app/service/video_player/own_video_menu.ts'
import { files } from '#platform/files.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Serves as the accessible name, as the mark on the cover and as the tab in the click records, so
 * another wording here also changes what is logged.
 */
const tabTitle = '草稿'

export function Drafts({ list, tab }: { list: MineDraftBloc; tab: number }) {
  return (
    <MineList list={list} tab={tab}>
      {(project, index) => <DraftCard project={project} index={index} list={list} />}
    </MineList>
  )
}

interface DraftCardProps {
  project: VideoProjectWrapper
  index: number
  list: MineDraftBloc
}

function DraftCard({ project, index, list }: DraftCardProps) {
  // A project without a cover model, or with an empty path, ends up as a null `coverUrl`, and the
  // card then draws no image.
  const cover = project.coverModel?.base?.path
  const facts = { tab: tabTitle, photo_id: '', index }

  // The click is recorded before the editor is opened, so it counts even if the opening fails.
  const open = () => {
    Logger.addClickEventLog(LogConstant.kActionClickCreativeMyVideo, facts)
    unawaited(openVideoEditorFromDraft(project), 'opening a draft')
  }
  // Handed to `askToDeleteVideo` instead of being the button's own handler, so the record and the
  // deletion happen together, and only if that function calls back.
  const remove = () => {
    Logger.addClickEventLog(
      LogConstant.kActionClickCreativeMyDelete,
      LoggerParams.getParams({ otherInfo: facts }),
    )
    list.deleteVideo(project)
  }

  // The duration is cut to whole seconds before it becomes milliseconds: 12.7 gives 12000. The
  // delete button is a child of the card, which puts it beside the cover button and not inside it,
  // so a tap on it does not open the draft as well.
  return (
    <VideoCard
      label={tabTitle}
      coverUrl={cover ? files.url(cover) : null}
      duration={Math.floor(project.duration) * 1000}
      onTap={open}
    >
      <span className={styles.mark}>{tabTitle}</span>
      <button
        type="button"
        aria-label="删除"
        className={styles.delete}
        onClick={() => askToDeleteVideo(remove)}
      >
        <img src="assets/images/ic_cancel_small@3x.png" alt="" width={24} height={24} />
      </button>
    </VideoCard>
  )
}
