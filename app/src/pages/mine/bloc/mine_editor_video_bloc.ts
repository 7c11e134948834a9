/** The user's videos from the editor. */
export class MineEditorVideoBloc {}
