import type { TabId } from '#app/config/data.ts'

/** The tabs by the names under which screens ask for them: `eventBus.fire(AppTab.MinePage)`. */
export class AppTab {
  static readonly HomePage = new AppTab('home')
  static readonly AfflatusPage = new AppTab('inspiration')
  static readonly CreationPage = new AppTab('creation')
  static readonly MinePage = new AppTab('mine')

  private constructor(readonly tabId: TabId) {}
}
