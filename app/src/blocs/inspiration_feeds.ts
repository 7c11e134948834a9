/**
 * The feeds of ads that several pages share, each with its filter bar. They live as long as the
 * app.
 */

import { SortTabBloc } from '#app/blocs/sort_tab_bloc.ts'
import { VideoListBloc } from '#app/blocs/video_list_bloc.ts'

/** The feed of the inspiration page. */
export const sort = new SortTabBloc()
export const video = new VideoListBloc(sort)

/** The results of a search on that page. */
export const searchSort = new SortTabBloc()
export const searchVideo = new VideoListBloc(searchSort)
