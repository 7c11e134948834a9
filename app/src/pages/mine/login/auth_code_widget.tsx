/** The field for the code from a text message, and the button that requests one. */

import { useEffect, useId, useRef, useState } from 'react'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import styles from '#app/pages/mine/login/auth_code_widget.module.css'
import { codeRule } from '#app/pages/mine/login/input_rules.ts'
import { ModifiedTextField } from '#app/pages/mine/login/modified_text_field.tsx'
import { TimerBloc } from '#app/pages/mine/login/timer_bloc.ts'
import { getSmsCode } from '#app/service/account/passport_login.ts'
import { userTextOf } from '#app/service/network/server_call.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The parent owns both the phone number and the code; the widget itself keeps only the countdown.
 */
interface AuthCodeWidgetProps {
  phone: string
  code: string
  onCodeChanged: (code: string) => void
}

/**
 * The button works only while no countdown runs and the phone has at least 11 characters; with 10
 * it stays disabled.
 */
export function AuthCodeWidget({ phone, code, onCodeChanged }: AuthCodeWidgetProps) {
  const fieldId = useId()
  const field = useRef<HTMLInputElement>(null)
  // The initializer function makes one TimerBloc per mounted widget, not one per render.
  const [countdown] = useState(() => new TimerBloc())
  // Disposes of the countdown when the widget unmounts.
  useEffect(() => () => countdown.dispose(), [countdown])
  const timer = useNotifier(countdown.state)
  // As a constant, this check also lets TypeScript narrow timer where the button reads its
  // seconds.
  const isRunning = timer.kind === 'running'

  async function getVerificationCode() {
    // The button has just been disabled, and would lose the focus.
    field.current?.focus()
    // Starts before the request, not after it, so that the button is already blocked while the
    // message is being requested.
    countdown.start()
    try {
      await getSmsCode(phone)
      showQToast('验证码发送成功', { position: 'bottom' })
    } catch (error) {
      // No message was sent as far as the app knows, so the user need not sit out the countdown
      // before trying again.
      countdown.reset()
      showQToast(userTextOf(error), { position: 'bottom' })
    }
  }

  return (
    <div className={styles.row}>
      <label htmlFor={fieldId}>验证码</label>
      <ModifiedTextField
        id={fieldId}
        ref={field}
        value={code}
        onChanged={onCodeChanged}
        rule={codeRule}
        placeholder="请输入"
        inputMode="numeric"
        autoComplete="one-time-code"
      />
      <button
        type="button"
        data-running={isRunning || undefined}
        disabled={isRunning || phone.length < 11}
        onClick={() => unawaited(getVerificationCode(), 'getting an SMS code')}
      >
        {isRunning ? `${timer.seconds}s` : '获取验证码'}
      </button>
    </div>
  )
}
