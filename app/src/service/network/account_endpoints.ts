/** The login, and the user's data on the server. */

import { settings } from '#app/config/settings.ts'
import { readUserInfo } from '#app/service/account/user_info.ts'
import {
  type Answer,
  ask,
  askForReply,
  order,
  repeatable,
  tapped,
  unrepeatable,
} from '#app/service/network/server_call.ts'
import * as QLog from '#app/utils/q_log.ts'
import type { NetworkFields, NetworkRequest } from '#packages/plumo_network/index.ts'
import {
  id,
  int,
  type JsonMap,
  list,
  object,
  type ServerId,
  text,
  texts,
} from '#toolkit/json_reader.ts'

/** The proof of a passed captcha. */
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
  targetUserId: ServerId,
) =>
  postToPassport('/pass/brindle/login/multiUserToken', {
    multiUserToken,
    targetUserId,
    countryCode,
    phone: phone ?? '',
  })

export const refreshToken = (passToken: string) =>
  postToPassport('/pass/brindle/login/passToken', {}, { cookies: { passToken }, ...repeatable })

type Cookies = NetworkFields['cookies']

/** The profile of the user in the cookies, by default the logged-in one. */
export const requestUserInfo = (cookies?: Cookies) =>
  ask('/rest/vistaStudio/userCentor/user/info', {}, readUserInfo, { cookies })

/** The rights of the user in the cookies, by default the logged-in one. */
export async function getUserAuthorityInfo(cookies?: Cookies): Promise<Answer<readonly string[]>> {
  const answer = await askForReply(
    '/rest/vista/studio/u/auth',
    {},
    (reply) => object(reply, 'data', (data) => texts(data, 'authorities')) ?? [],
    { cookies },
  )
  QLog.d(`author result data : ${answer.data}`, 'HttpService')
  // A refusal means that the user has no rights. Broken replies have no result code, and codes from
  // 500 to 599 come from a server that is busy; those are failures.
  const { resultCode = 0 } = answer.failure?.refusal ?? {}
  return resultCode && !(resultCode >= 500 && resultCode < 600) ? { data: [] } : answer
}

/** An industry, and whether the user follows it. */
export interface JobProfession {
  readonly firstIndustryId: ServerId
  readonly firstIndustryName: string
  readonly isSelected: boolean
}

export const requestJobProfessionList = () =>
  ask(
    '/rest/vistaStudio/userCentor/preferenceIndustryId/list',
    {},
    (data) => list(data, 'firstIndustryIds', readProfession),
    tapped,
  )

const readProfession = (map: JsonMap): JobProfession => ({
  firstIndustryId: id(map, 'firstIndustryId') ?? 0n,
  firstIndustryName: text(map, 'firstIndustryName') ?? '',
  isSelected: int(map, 'status') === 1,
})

export const requestSelectProfession = (firstIndustryId: ServerId, selected: boolean) =>
  order(
    '/rest/vistaStudio/userCentor/operateIndustryPreference',
    { firstIndustryId, operate: selected ? 1 : 2 },
    repeatable,
  )

export const submitFeedback = (msg: string) =>
  order('/rest/vistaStudio/userCentor/feedback', { msg }, unrepeatable)

type PassportOptions = Pick<NetworkRequest, 'failsOffline' | 'repeatable'> &
  Pick<NetworkFields, 'cookies'>

/**
 * The passport service puts its data beside the result, not into "data". By default its calls are
 * not repeated: text messages cost money, and a code is valid for a single call.
 */
const postToPassport = (
  path: string,
  body: JsonMap,
  options: PassportOptions = { ...tapped, ...unrepeatable },
) =>
  askForReply(path, { sid: 'brindle.lumex', ...body }, (reply) => reply, {
    customHost: settings.passportBaseUrl,
    ...options,
  })

function extraMap(verification?: Verification): string {
  if (!verification) return '{}'
  return JSON.stringify({
    ztIdentityVerificationType: verification.type,
    ztIdentityVerificationCheckToken: verification.token,
  })
}
