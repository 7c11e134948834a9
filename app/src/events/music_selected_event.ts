/** A row of a music list was tapped or used. */
export class MusicSelectedEvent {
  constructor(readonly index: number) {}
}
