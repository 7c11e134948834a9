import { PageBloc } from '#app/blocs/page_bloc.ts'

/** The editor's drafts on this phone. */
export class MineDraftBloc extends PageBloc {}
