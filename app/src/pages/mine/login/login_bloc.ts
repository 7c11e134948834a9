/** Runs the login of the login page, also after the page has been closed. */

import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { AccountInexistenceError } from '#app/service/account/account_manager.ts'
import { CaptchaNotValidError } from '#app/service/account/captcha.ts'
import { type Credentials, PassportRefusal } from '#app/service/account/passport_login.ts'
import { userTextOf } from '#app/service/network/server_call.ts'
import { Notifier } from '#toolkit/notifier.ts'

export type LoginState =
  /** "inexistence": the user has no account in this app. */
  | { readonly kind: 'initial' | 'loading' | 'complete' | 'inexistence' | 'captchaNotValid' }
  /** `error` is a text for the user. `isRefused` means that the server has refused their input. */
  | { readonly kind: 'failure'; readonly error: string; readonly isRefused: boolean }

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
    await AuthenticationBloc.instance.logIn(credentials)
    return { kind: 'complete' }
  } catch (error) {
    if (error instanceof AccountInexistenceError) return { kind: 'inexistence' }
    if (error instanceof CaptchaNotValidError) return { kind: 'captchaNotValid' }
    const isRefused = error instanceof PassportRefusal
    return { kind: 'failure', error: userTextOf(error), isRefused }
  }
}
