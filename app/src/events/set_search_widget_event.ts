/** The user has come back from the results of a search: the search box takes the focus. */
export class SetSearchWidgetEvent {}
