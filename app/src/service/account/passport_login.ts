/** Logs a user in at the passport service, with the captchas and questions that it may ask. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { pickUserOf } from '#app/routers/navigator_util.ts'
import { passCaptcha } from '#app/service/account/captcha.ts'
import {
  readMultiUserInfo,
  readUCUserInfo,
  type UCUserInfo,
} from '#app/service/account/user_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import {
  type Answer,
  errorOf,
  type ServerFailure,
  serverFault,
} from '#app/service/network/server_call.ts'
import { NetworkError, successResult } from '#packages/plumo_network/index.ts'
import type { JsonMap } from '#toolkit/json_reader.ts'

/** For a login that the user has cancelled, or that another login has replaced. */
export const loginCancelledText = '登录已取消'

export interface Credentials {
  /** A phone number or, with a password, an e-mail address. */
  readonly account: string
  /** The password, or the code from a text message. */
  readonly password: string
  readonly isAuthCode: boolean
}

export async function getSmsCode(phone: string): Promise<void> {
  const question = { name: 'get sms', captchaCode: 110110013 }
  const { failure } = await ask(question, (verification) =>
    HttpService.requestMobileCode(phone, verification),
  )
  if (!failure) return
  const error = refusal(question, failure)
  // A user who believes that it has failed asks for another message.
  throw failure.isReplyLost
    ? new NetworkError(error.code, '未收到服务器回复，验证码可能已发出，请留意短信')
    : error
}

export async function logInAtPassport(credentials: Credentials): Promise<UCUserInfo> {
  const question = { name: 'login uc', captchaCode: 100110013 }
  const mayAsk = whileOpen()
  const { data, failure } = await ask(question, (verification) => {
    Logger.addCustomLog(LogConstant.kLoginType, loginType(credentials))
    const { account, password, isAuthCode } = credentials
    return isAuthCode
      ? HttpService.loginInWithSmsCode(account, password, verification)
      : HttpService.loginInWithPassword(account, password, verification)
  })
  const reply = data ?? failure.refusal?.map
  if (Array.isArray(reply?.userInfos) && reply.userInfos.length > 1) {
    mayAsk()
    return pickUser(reply)
  }
  if (failure) throw refusal(question, failure)
  const user = readUCUserInfo(data)
  if (!user.ssecurity) {
    report(question, 'error: ssecurity can not be null', 'P1', successResult)
    throw errorOf(serverFault)
  }
  return user
}

function loginType({ account, isAuthCode }: Credentials): string {
  if (isAuthCode) return '0'
  return account.includes('@') ? '1' : '2'
}

interface Question {
  /** The name in the statistics. */
  readonly name: string
  /** The result code with which the service asks for a captcha. */
  readonly captchaCode: number
}

async function ask(
  question: Question,
  request: (verification?: HttpService.Verification) => Promise<Answer<JsonMap>>,
): Promise<Answer<JsonMap>> {
  const mayAsk = whileOpen()
  let answer = await request()
  for (;;) {
    const { map, resultCode } = answer.failure?.refusal ?? {}
    if (resultCode !== question.captchaCode || typeof map?.captchaUrl !== 'string') return answer
    report(question, 'need verify captcha', 'P2', resultCode)
    mayAsk()
    answer = await request(await passCaptcha(map.captchaUrl))
  }
}

/**
 * Returns a function that throws once the user has left the present page, so that no dialog opens
 * over another one.
 */
function whileOpen(): () => void {
  const { routes, top } = appNavigator
  return () => {
    if (top && !routes.value.includes(top)) throw new NetworkError(null, loginCancelledText)
  }
}

/** The passport service has refused the user's input; a retry needs another one. */
export class PassportRefusal extends NetworkError {
  override readonly name = 'PassportRefusal'
}

/**
 * The passport service's own results have nine digits. A shorter one, or none, comes from a server
 * that is busy or broken and has refused nobody.
 */
export const isPassportVerdict = ({ refusal }: ServerFailure) =>
  refusal !== undefined && refusal.resultCode >= 100_000_000

function refusal(question: Question, failure: ServerFailure): NetworkError {
  const { message, resultCode } = failure.refusal ??
    failure.response ?? { message: failure.message, resultCode: -1 }
  report(question, `unknown error: ${message}`, 'P1', resultCode)
  const error = errorOf(failure)
  return isPassportVerdict(failure) ? new PassportRefusal(error.code, error.message) : error
}

const report = (
  { name }: Question,
  message: string,
  level: Logger.ErrorLevel,
  resultCode: number,
) => Logger.addCaughtErrorLog(`${name} failed`, message, level, 'STATE', String(resultCode))

async function pickUser(map: object): Promise<UCUserInfo> {
  const { multiUserToken, phone, userInfos } = readMultiUserInfo(map)
  const userId = await pickUserOf(userInfos)
  if (userId === undefined) throw new NetworkError(null, '未选择登录账号')
  const { data, failure } = await HttpService.requestMultiUser(multiUserToken, phone, userId)
  if (failure) throw errorOf(failure)
  return readUCUserInfo(data)
}
