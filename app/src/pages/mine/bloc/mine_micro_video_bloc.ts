/** The user's one-click films, and those that are still being made. */
export class MineMicroVideoBloc {}
