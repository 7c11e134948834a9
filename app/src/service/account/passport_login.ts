/** Finds out at the passport service who somebody is, with all that it asks on the way. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { passCaptcha } from '#app/service/account/captcha.ts'
import {
  readMultiUserInfo,
  readUCUserInfo,
  type UCUserInfo,
} from '#app/service/account/user_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { NetworkError, type NetworkResponse } from '#packages/plumo_network/index.ts'

export interface Credentials {
  /** A phone number or, with a password, an e-mail address. */
  readonly account: string
  /** Or the code from a text message. */
  readonly password: string
  readonly isAuthCode: boolean
}

export async function getSmsCode(phone: string): Promise<void> {
  const question = { name: 'get sms', captchaCode: 110110013 }
  const reply = await ask(question, (verification) =>
    HttpService.requestMobileCode(phone, verification),
  )
  if (!reply.success) throw refusal(question, reply)
}

export async function logInAtPassport(credentials: Credentials): Promise<UCUserInfo> {
  const question = { name: 'login uc', captchaCode: 100110013 }
  const reply = await ask(question, (verification) => {
    Logger.addCustomLog(LogConstant.kLoginType, loginType(credentials))
    const { account, password, isAuthCode } = credentials
    return isAuthCode
      ? HttpService.loginInWithSmsCode(account, password, verification)
      : HttpService.loginInWithPassword(account, password, verification)
  })
  const { map } = reply
  if (map && Array.isArray(map.userInfos) && map.userInfos.length > 1) return pickUser(map)
  if (!reply.success) throw refusal(question, reply)
  const user = readUCUserInfo(map)
  if (!user.ssecurity) throw refusal(question, reply, 'error: ssecurity can not be null')
  return user
}

function loginType({ account, isAuthCode }: Credentials): string {
  if (isAuthCode) return '0'
  return account.includes('@') ? '1' : '2'
}

interface Question {
  /** In the statistics. */
  readonly name: string
  /** With this result the service wants to see a captcha passed first. */
  readonly captchaCode: number
}

async function ask(
  question: Question,
  request: (verification?: HttpService.Verification) => Promise<NetworkResponse>,
): Promise<NetworkResponse> {
  let reply = await request()
  while (reply.resultCode === question.captchaCode && typeof reply.map?.captchaUrl === 'string') {
    report(question, reply, 'need verify captcha', 'P2')
    reply = await request(await passCaptcha(reply.map.captchaUrl))
  }
  return reply
}

function refusal(
  question: Question,
  reply: NetworkResponse,
  message = `unknown error: ${reply.message}`,
): NetworkError {
  report(question, reply, message, 'P1')
  return reply.error
}

const report = (
  { name }: Question,
  { resultCode }: NetworkResponse,
  message: string,
  level: Logger.ErrorLevel,
) => Logger.addCaughtErrorLog(`${name} failed`, message, level, 'STATE', String(resultCode))

async function pickUser(map: object): Promise<UCUserInfo> {
  const { multiUserToken, phone, userInfos } = readMultiUserInfo(map)
  const userId = await appNavigator.pushNamed<number>('plumo://dock/multiUser', {
    users: userInfos,
  })
  if (userId === undefined) throw new NetworkError(null, '未选择登录账号')
  const reply = await HttpService.requestMultiUser(multiUserToken, phone, userId)
  if (!reply.success) throw reply.error
  return readUCUserInfo(reply.map)
}
