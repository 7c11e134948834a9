/** The lists of the Mine tab. They are created when the tab first opens, and never disposed. */

import { MineDraftBloc } from '#app/pages/mine/bloc/mine_draft_bloc.ts'
import { MineMicroVideoBloc } from '#app/pages/mine/bloc/mine_micro_video_bloc.ts'
import { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'

export const editorVideos = new MineVideoBloc(3)
export const templateVideos = new MineVideoBloc(1)
export const microVideos = new MineMicroVideoBloc()
export const drafts = new MineDraftBloc()
