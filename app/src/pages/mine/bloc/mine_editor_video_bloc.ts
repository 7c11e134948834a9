import { PageBloc } from '#app/blocs/page_bloc.ts'

/** The user's videos from the editor. */
export class MineEditorVideoBloc extends PageBloc {}
