/** The fields of the login page: a phone number with a code, or an account with its password. */

import { type FormEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { showAlertDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { PMHDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { disMissToast, showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { settings } from '#app/config/settings.ts'
import { AgreementLinks } from '#app/pages/mine/agreement_links.tsx'
import { AuthCodeWidget } from '#app/pages/mine/login/auth_code_widget.tsx'
import { accountRule, phoneRule } from '#app/pages/mine/login/input_rules.ts'
import type { LoginBloc, LoginState } from '#app/pages/mine/login/login_bloc.ts'
import styles from '#app/pages/mine/login/login_form.module.css'
import { ModifiedTextField } from '#app/pages/mine/login/modified_text_field.tsx'
import { previousLogin } from '#app/service/account/login_storage.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Each mode keeps its own two texts, so switching back and forth loses nothing. The form hands the
 * credentials to the bloc and learns the outcome only from the bloc's states: it closes the page
 * on `complete` and shows a message on `failure`.
 */
export function LoginForm({ bloc }: { bloc: LoginBloc }) {
  const { close } = useRoute()
  const [isAuthCode, setAuthCode] = useState(false)
  const [phone, setPhone] = useState('')
  const [code, setCode] = useState('')
  const [account, setAccount] = useState('')
  const [password, setPassword] = useState('')
  const [isAgreed, setAgreed] = useState(false)
  const form = useRef<HTMLFormElement>(null)
  const firstField = useRef<HTMLInputElement>(null)
  // Refused passwords since the last offer to log in by code. Nothing on the page shows the
  // number, so it is a ref and causes no render.
  const failedPasswords = useRef(0)
  // The effect that sets the focus waits for this promise, so that the stored name is in its field
  // first.
  const restoring = useRef<Promise<void>>(null)

  useEffect(() => {
    async function restoreAccount() {
      const previous = await previousLogin()
      const name = previous.account ?? previous.phone ?? ''
      // After a login by code the name has to be a phone number of 11 digits. The account goes
      // before the phone: with account 1380000000, which has ten digits, nothing is restored, even
      // if a full phone number is stored beside it.
      if (previous.isAuthCode && !/^\d{11}$/.test(name)) return
      // Do not put a name into a field in which the user is already typing.
      if (document.activeElement instanceof HTMLInputElement) return
      console.log(`restore account: ${previous.isAuthCode ? 'phone' : 'account'}`)
      // Renders at once, so the name is already in the field when the promise resolves and the
      // focus follows.
      flushSync(() => {
        // Text that is already there wins over the stored name. After a login by password only the
        // account is filled in here; `changeMode` takes it over to the phone field if it fits.
        if (previous.isAuthCode) setPhone((typed) => typed || name)
        setAccount((typed) => typed || name)
      })
    }
    restoring.current = restoreAccount()
    unawaited(restoring.current, 'restoring the account')
  }, [])

  useEffect(() => {
    let isCurrent = true
    // Passed for both outcomes of the promise, so the field gets the focus even if the account
    // could not be restored.
    const focus = () => {
      if (!isCurrent) return
      console.log(`focus ${isAuthCode ? 'phone' : 'account'} input`)
      // The user may already be in another field.
      if (!(document.activeElement instanceof HTMLInputElement)) firstField.current?.focus()
    }
    // The focus waits for the end of the page's animation.
    const timer = setTimeout(() => restoring.current?.then(focus, focus), 300)
    return () => {
      // Clearing the timer does not stop a focus that is already waiting for the promise; the flag
      // does.
      isCurrent = false
      clearTimeout(timer)
    }
  }, [isAuthCode])

  // The listener is registered once for a bloc, but an effect event sees the values of the latest
  // render. Otherwise `isAuthCode` would stay as it was when the listener was added.
  const onState = useEffectEvent((state: LoginState) => {
    if (state.kind === 'complete') close()
    if (state.kind !== 'failure') return
    showQToast(state.error, { position: 'bottom' })
    // Only refused passwords count: a code would not help against a broken network or server.
    if (!isAuthCode && state.isRefused) failedPasswords.current += 1
    // The first refused password makes the count 1 and ends here. The second makes it 2, which
    // resets the count and opens the dialog, so the next offer takes two more refusals. A network
    // failure in between neither counts nor resets.
    if (failedPasswords.current < 2) return
    failedPasswords.current = 0
    showAlertDialog({
      title: '登录遇到问题，尝试验证码登录？',
      leftTitle: '取消',
      rightTitle: '验证码登录',
      rightAction: () => changeMode(true),
    })
  })
  // What `listen` returns is the clean-up of the effect, so the form stops listening when it goes
  // away, while the login in the bloc may go on.
  useEffect(() => bloc.state.listen((state) => onState(state)), [bloc])

  function changeMode(toAuthCode: boolean) {
    // Only an account of 1 to 11 digits can be a phone number, so an e-mail address is not taken
    // over. A field that already has text keeps it.
    if (toAuthCode && /^\d{1,11}$/.test(account)) setPhone((typed) => typed || account)
    if (!toAuthCode) setAccount((typed) => typed || phone)
    setAuthCode(toAuthCode)
  }

  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and load a new page.
    event.preventDefault()
    // The button does not depend on the agreement, so the user gets here without it and is told
    // what is missing. Nothing is sent.
    if (!isAgreed) {
      showQToast('请阅读并同意《用户服务协议》和《隐私保护政策》后再登录', { position: 'bottom' })
      return
    }
    // A code travels in the `password` field; `isAuthCode` tells the two apart.
    const credentials = isAuthCode
      ? { account: phone, password: code, isAuthCode }
      : { account, password, isAuthCode }
    // Closes the message of the last attempt.
    disMissToast()
    unawaited(bloc.loginButtonPressed(credentials), 'logging in')
  }

  // Both fields need some text, but its length is not checked: an incomplete phone number enables
  // the button, too.
  const isFilled = isAuthCode ? phone && code : account && password
  return (
    <form ref={form} className={styles.form} onSubmit={submit}>
      <h1>账号登录</h1>
      {isAuthCode ? (
        <>
          <div className={styles.row}>
            <span className={styles.countryCode}>+86</span>
            <ModifiedTextField
              key="phone"
              ref={firstField}
              value={phone}
              onChanged={setPhone}
              rule={phoneRule}
              placeholder="请输入手机号"
              aria-label="手机号"
              inputMode="numeric"
              autoComplete="tel-national"
            />
          </div>
          <PMHDivider />
          <AuthCodeWidget phone={phone} code={code} onCodeChanged={setCode} />
        </>
      ) : (
        <>
          <div className={styles.row}>
            <ModifiedTextField
              key="account"
              ref={firstField}
              value={account}
              onChanged={setAccount}
              rule={accountRule}
              placeholder="请输入邮箱或手机号"
              aria-label="邮箱或手机号"
              inputMode="email"
              autoComplete="username"
              autoCapitalize="none"
              spellCheck={false}
            />
          </div>
          <PMHDivider />
          <div className={styles.row}>
            <ModifiedTextField
              value={password}
              onChanged={setPassword}
              type="password"
              placeholder="请输入密码"
              aria-label="密码"
              autoComplete="current-password"
            />
          </div>
        </>
      )}
      <PMHDivider />
      <button type="button" className={styles.mode} onClick={() => changeMode(!isAuthCode)}>
        {isAuthCode ? '密码登录' : '验证码登录'}
      </button>
      {/* Lets the Enter key submit the form. */}
      <input type="submit" hidden disabled={!isFilled} />
      <PMActionButton
        title="登录"
        height={44}
        fontSize={16}
        disable={!isFilled}
        onPressed={() => form.current?.requestSubmit()}
      />
      <div className={styles.agreement}>
        <label>
          <input
            type="checkbox"
            checked={isAgreed}
            onChange={({ target }) => setAgreed(target.checked)}
          />
          已阅读并同意
        </label>
        <AgreementLinks site={settings.webBaseUrl} privacyTitle="《隐私保护政策》" />
      </div>
    </form>
  )
}
