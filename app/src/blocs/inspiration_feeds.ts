/** The feed of the inspiration page, with its filter bar. Both live as long as the app. */

import { SortTabBloc } from '#app/blocs/sort_tab_bloc.ts'
import { VideoListBloc } from '#app/blocs/video_list_bloc.ts'

export const sort = new SortTabBloc()
export const video = new VideoListBloc(sort)
