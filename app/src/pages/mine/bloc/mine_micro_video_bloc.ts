import { PageBloc } from '#app/blocs/page_bloc.ts'

/** The user's one-click films, and those that are still being made. */
export class MineMicroVideoBloc extends PageBloc {}
