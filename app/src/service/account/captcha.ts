/** Shows the captcha page, with which users prove that they are human. */

import * as Logger from '#app/logger/logger.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import type { Verification } from '#app/service/network/http_service.ts'
import { NetworkError } from '#packages/plumo_network/index.ts'

/** The result of the captcha page. */
export interface CaptchaResult {
  readonly type: unknown
  readonly token: unknown
}

export class CaptchaNotValidError extends NetworkError {
  override readonly name = 'CaptchaNotValidError'
  constructor() {
    super(null, '验证码验证失败')
  }
}

/** The result of a page that has sent this with "submitData"; null if the page stays open. */
export function captchaResult({
  type,
  data,
}: Readonly<Record<string, unknown>>): CaptchaResult | null {
  return data instanceof Object ? { type, token: 'token' in data ? data.token : null } : null
}

export async function passCaptcha(captchaUrl: string): Promise<Verification> {
  const result = await appNavigator.pushNamed<CaptchaResult>(captchaUrl)
  if (typeof result?.token !== 'string') {
    const message = `result not map: ${result ?? null}`
    Logger.addCaughtErrorLog('verify captcha failed', message, 'P2', 'STATE', '0')
    throw new CaptchaNotValidError()
  }
  return { token: result.token, type: result.type === 'captcha' ? '2' : '0' }
}
