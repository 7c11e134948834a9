/** The server has added an exported film to the user's films. */
export class FilmAddedEvent {
  /** Made from a template (1) or edited (3). */
  constructor(readonly sourceType: number) {}
}
