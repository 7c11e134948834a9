import { PageBloc } from '#app/blocs/page_bloc.ts'

/** The user's videos from templates. */
export class MineTemplateVideoBloc extends PageBloc {}
