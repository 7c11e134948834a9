/** Runs the login of the login page, also after the page has been closed. */

import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { AccountInexistenceError, AccountManager } from '#app/service/account/account_manager.ts'
import { CaptchaNotValidError } from '#app/service/account/captcha.ts'
import type { Credentials } from '#app/service/account/passport_login.ts'
import { userTextOf } from '#app/service/network/server_call.ts'
import { Notifier } from '#toolkit/notifier.ts'

export type LoginState =
  /** "inexistence": the user has no account in this app. */
  | { readonly kind: 'initial' | 'loading' | 'complete' | 'inexistence' | 'captchaNotValid' }
  /** With a text for the user. */
  | { readonly kind: 'failure'; readonly error: string }

export class LoginBloc {
  readonly state = new Notifier<LoginState>({ kind: 'initial' })

  /** Does nothing while a login is under way. */
  async loginButtonPressed(credentials: Credentials): Promise<void> {
    if (this.state.value.kind === 'loading') return
    this.state.value = { kind: 'loading' }
    this.state.value = await logIn(credentials)
  }
}

async function logIn(credentials: Credentials): Promise<LoginState> {
  try {
    await AccountManager.instance.login(credentials)
  } catch (error) {
    if (error instanceof AccountInexistenceError) return { kind: 'inexistence' }
    if (error instanceof CaptchaNotValidError) return { kind: 'captchaNotValid' }
    return { kind: 'failure', error: userTextOf(error) }
  }
  AuthenticationBloc.instance.loggedIn()
  return { kind: 'complete' }
}
