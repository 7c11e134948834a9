/** The creation page has settled on the tab of another industry. */
export class SetTemplateFilterTabEvent {
  constructor(readonly selectedTabIndex: number) {}
}
