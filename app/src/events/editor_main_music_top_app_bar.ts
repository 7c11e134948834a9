/** The music library was scrolled: its top bar shows a line under it or none. */
export class EditorMainMusicTopAppBar {
  constructor(readonly showDivider: boolean) {}
}
