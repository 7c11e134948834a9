/** Asks the inspiration page for one of its tabs, 0 to 3. */
export class MainPageToHotVideoTabBarEvent {
  constructor(readonly index: number) {}
}
