/** The user's videos from templates. */
export class MineTemplateVideoBloc {}
