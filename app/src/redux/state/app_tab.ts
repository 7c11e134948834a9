import type { TabId } from '#app/config/data.ts'

/** The tabs by the names under which screens ask for them: `eventBus.fire(AppTab.MinePage)`. */
export class AppTab {
  static readonly HomePage = new AppTab('home')
  static readonly AfflatusPage = new AppTab('inspiration')
  /** The college is a part of the inspiration tab. */
  static readonly CollegePage = new AppTab('inspiration')
  static readonly CreationPage = new AppTab('creation')
  static readonly MinePage = new AppTab('mine')
  /** Asked for when a one-click film is on its way. */
  static readonly MinePage_MF = new AppTab('mine')

  private constructor(readonly tabId: TabId) {}
}
