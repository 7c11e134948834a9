/** The stores that several tabs and pages share. They are made here, and live as long as the app. */

import { SortTabBloc } from '#app/blocs/sort_tab_bloc.ts'
import { VideoListBloc } from '#app/blocs/video_list_bloc.ts'
import { CreationBloc } from '#app/pages/creation/bloc/creation_bloc.ts'
import { MicroMovieBloc } from '#app/pages/creation/bloc/micro_movie_bloc.ts'
import { HotVideoBloc } from '#app/pages/home/bloc/hotvideo_bloc.ts'
import { MineDraftBloc } from '#app/pages/mine/bloc/mine_draft_bloc.ts'
import { MineEditorVideoBloc } from '#app/pages/mine/bloc/mine_editor_video_bloc.ts'
import { MineMicroVideoBloc } from '#app/pages/mine/bloc/mine_micro_video_bloc.ts'
import { MineTemplateVideoBloc } from '#app/pages/mine/bloc/mine_template_video_bloc.ts'
import { ProjectBLoC } from '#app/pages/template/template_video/pages/project/project_bloc.ts'

/** The filter bar of the inspiration page, and its feed. */
export const sort = new SortTabBloc()
export const video = new VideoListBloc(sort)
export const hotVideo = new HotVideoBloc()
export const mineEditorVideo = new MineEditorVideoBloc()
export const mineTemplateVideo = new MineTemplateVideoBloc()
export const mineMicroVideo = new MineMicroVideoBloc()
export const mineDraft = new MineDraftBloc()
export const microMovie = new MicroMovieBloc()
/** The same for what a search on the inspiration page has found. */
export const searchSort = new SortTabBloc()
export const searchVideo = new VideoListBloc(searchSort)
export const project = new ProjectBLoC()
export const creation = new CreationBloc()
