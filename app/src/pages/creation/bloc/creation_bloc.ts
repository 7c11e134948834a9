import { BehaviorSubject } from 'rxjs'

/** The templates of the creation tab, and what they are filtered by. */
export class CreationBloc {
  /** The creation tab and the pages of its templates share it. */
  static readonly instance = new CreationBloc()

  /** Whether the filter panel is open. */
  readonly filterTabOpenedStream = new BehaviorSubject(false)

  setTabOpened(opened: boolean): void {
    this.filterTabOpenedStream.next(opened)
  }
}
