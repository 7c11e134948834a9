/** Somebody has logged in or out. */
export class UserLoginEvent {
  constructor(readonly isLogin: boolean) {}
}
