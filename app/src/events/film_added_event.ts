/** The server has accepted an exported film, or an order of one-click films. */
export class FilmAddedEvent {
  /** Made from a template (1), with one click (2) or edited (3). */
  constructor(readonly sourceType: number) {}
}
