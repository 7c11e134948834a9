/** Selects a list on the Mine page: 0 edited videos, 1 template videos, 2 films, 3 drafts. */
export class SetMinePageSelectedTabEvent {
  constructor(readonly index: number) {}
}
