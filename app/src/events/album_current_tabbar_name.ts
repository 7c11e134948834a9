/** The album shows another of its tabs. */
export class AlbumCurrentTabbarName {
  constructor(readonly name: string) {}
}
