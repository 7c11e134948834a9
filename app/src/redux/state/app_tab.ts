/** The tabs by the names under which screens ask for them: `eventBus.fire(AppTab.MinePage)`. */
export class AppTab {
  static readonly HomePage = new AppTab(0)
  static readonly AfflatusPage = new AppTab(1)
  /** The college is a part of the inspiration tab. */
  static readonly CollegePage = new AppTab(1)
  static readonly CreationPage = new AppTab(2)
  static readonly MinePage = new AppTab(4)
  /** Asked for when a one-click film is on its way. */
  static readonly MinePage_MF = new AppTab(4)

  /** By the place in the bar. */
  private constructor(readonly index: number) {}
}
