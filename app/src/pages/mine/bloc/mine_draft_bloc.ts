/** The editor's drafts on this phone. */
export class MineDraftBloc {}
