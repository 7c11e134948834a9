/** Fired after each login and logout. */
export class UserLoginEvent {
  constructor(readonly isLogin: boolean) {}
}
