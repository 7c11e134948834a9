/** Logging in, and what the server knows about the user. */

import { settings } from '#app/config/settings.ts'
import { type JsonMap, texts } from '#app/model/json_reader.ts'
import { answered, post, rawData, readData } from '#app/service/network/server_call.ts'
import * as QLog from '#app/utils/q_log.ts'

/** What a passed captcha is worth to the passport service. */
export interface Verification {
  readonly type: string
  readonly token: string
}

const countryCode = '+86'

export const requestMobileCode = (phone: string, verification?: Verification) =>
  postToPassport('/pass/brindle/sms/code', {
    // A code for logging in.
    type: 884,
    countryCode,
    phone,
    extraMap: extraMap(verification),
  })

export const loginInWithSmsCode = (phone: string, smsCode: string, verification?: Verification) =>
  postToPassport('/pass/brindle/login/mobileCode', {
    countryCode,
    phone,
    smsCode,
    extraMap: extraMap(verification),
  })

/** The account is a phone number or an e-mail address. */
export const loginInWithPassword = (
  account: string,
  password: string,
  verification?: Verification,
) =>
  postToPassport('/pass/brindle/email/loginAccount', {
    account,
    password,
    extraMap: extraMap(verification),
  })

/** Ends a login by a phone that several users share. */
export const requestMultiUser = (
  multiUserToken: string | null,
  phone: string | null,
  targetUserId: number,
) =>
  postToPassport('/pass/brindle/login/multiUserToken', {
    multiUserToken,
    targetUserId,
    countryCode,
    phone: phone ?? '',
  })

export const refreshToken = (passToken: string) =>
  postToPassport('/pass/brindle/login/passToken', {}, { passToken })

export const requestUserInfo = () => post('/rest/vistaStudio/userCentor/user/info')

/** What the user may make. */
export async function getUserAuthorityInfo(): Promise<{ readonly authorities: readonly string[] }> {
  const response = await answered(post('/rest/vista/studio/u/auth'))
  const authorities = readData(response, (data) => texts(data, 'authorities')) ?? []
  QLog.d(`author result data : ${authorities}`, 'HttpService')
  return { authorities }
}

/** The industries, and which of them the user follows. */
export const requestJobProfessionList = async () =>
  rawData(await post('/rest/vistaStudio/userCentor/preferenceIndustryId/list'))

export const requestSelectProfession = (firstIndustryId: number, selected: boolean) =>
  post('/rest/vistaStudio/userCentor/operateIndustryPreference', {
    firstIndustryId,
    operate: selected ? 1 : 2,
  })

export const submitFeedback = (msg: string) =>
  post('/rest/vistaStudio/userCentor/feedback', { msg })

const postToPassport = (path: string, body: JsonMap, cookies = {}) =>
  post(path, { sid: 'brindle.lumex', ...body }, { customHost: settings.passportBaseUrl, cookies })

function extraMap(verification?: Verification): string {
  if (!verification) return '{}'
  return JSON.stringify({
    ztIdentityVerificationType: verification.type,
    ztIdentityVerificationCheckToken: verification.token,
  })
}
