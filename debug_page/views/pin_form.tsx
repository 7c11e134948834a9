import { type FormEvent, useState } from 'react'
import { messageOf, otherApp, signIn } from '#debug_page/connection/calls.ts'
import styles from '#debug_page/views/pin_form.module.css'

/**
 * Messages for errors. The server refuses PINs if the page was opened by another host name; and
 * without a PIN the page does not recognise an app that has been restarted.
 */
const reasons: Readonly<Record<string, string>> = {
  'PIN Error': 'PIN 不正确',
  'auth failed': '请用手机上显示的地址打开这个页面',
  [otherApp]: '应用重启过，或者这个端口属于别的应用，请刷新页面后再输入',
}

export function PinForm() {
  const [given, setGiven] = useState('')
  const [failure, setFailure] = useState<string | null>(null)
  const [isBusy, setBusy] = useState(false)
  const submit = async (event: FormEvent) => {
    event.preventDefault()
    setBusy(true)
    setFailure(null)
    try {
      await signIn(given.trim())
    } catch (error) {
      const reason = messageOf(error)
      setFailure(reasons[reason] ?? reason)
      setGiven('')
    }
    setBusy(false)
  }
  return (
    <form className={styles.form} onSubmit={submit}>
      <h1>QDebugTools</h1>
      <label htmlFor="pin">输入手机调试面板“Web服务”一栏的 PIN</label>
      <input
        id="pin"
        type="password"
        inputMode="numeric"
        autoComplete="off"
        value={given}
        onChange={({ target }) => setGiven(target.value)}
        // biome-ignore lint/a11y/noAutofocus: there is nothing else to do
        autoFocus
      />
      <button type="submit" disabled={isBusy || !given.trim()}>
        进入
      </button>
      <p role="alert">{failure}</p>
    </form>
  )
}
