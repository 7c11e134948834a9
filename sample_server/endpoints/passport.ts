/** Logging in and out. These replies carry their data beside the result, not below "data". */

import { type Account, accounts, smsCode, type User } from '#sample_server/accounts.ts'
import { ownPage } from '#sample_server/addresses.ts'
import {
  type Call,
  type Endpoints,
  idField,
  Refusal,
  serviceCookie,
  textField,
} from '#sample_server/calls.ts'
import { idOf } from '#sample_server/ids.ts'
import { issueToken, randomToken, readToken } from '#sample_server/tokens.ts'

export const passportEndpoints: Endpoints = {
  '/pass/brindle/sms/code': (call) => {
    const phone = textField(call, 'phone')
    const account = accounts.find((account) => account.phone === phone)
    if (!account) throw new Refusal(100110031, '该手机号尚未注册')
    requireCaptcha(call, account, 110110013)
    console.log(`SMS to ${phone}: 您的验证码是 ${smsCode}`)
    return {}
  },

  '/pass/brindle/login/mobileCode': (call) => {
    const phone = textField(call, 'phone')
    const account = accounts.find((account) => account.phone === phone)
    if (!account || textField(call, 'smsCode') !== smsCode) {
      throw new Refusal(100110022, '验证码错误')
    }
    return logIn(call, account)
  },

  '/pass/brindle/email/loginAccount': (call) => {
    const name = textField(call, 'account')
    const account = accounts.find(({ phone, email }) => name === phone || name === email)
    if (!account || textField(call, 'password') !== account.password) {
      throw new Refusal(100110023, '账号或密码错误')
    }
    return logIn(call, account)
  },

  '/pass/brindle/login/multiUserToken': (call) => {
    const { userPicks } = call.world
    const token = textField(call, 'multiUserToken')
    const phone = userPicks.get(token)
    const userId = idField(call, 'targetUserId')
    const account = accounts.find((account) => account.phone === phone)
    const user = account?.users.find(({ id }) => id === userId)
    if (!account || !user || textField(call, 'phone') !== phone) {
      throw new Refusal(100110024, '登录已超时，请重新登录')
    }
    userPicks.delete(token)
    return openLogin(call, account, user)
  },

  '/pass/brindle/login/passToken': (call) => {
    const { memory } = call.world
    const { passToken } = call.cookies
    const token = readToken(memory, 'pass', passToken)
    if (!token) throw new Refusal(100110025, '登录已过期，请重新登录')
    return { userId: idOf(token.userId), passToken, ...serviceSecrets(call, token.userId) }
  },
}

function logIn(call: Call, account: Account): object {
  requireCaptcha(call, account, 100110013)
  const [user, ...others] = account.users
  if (!user) throw new Error(`the account ${account.phone} has no user`)
  if (others.length === 0) return openLogin(call, account, user)
  const multiUserToken = randomToken()
  call.world.userPicks.set(multiUserToken, account.phone)
  return { multiUserToken, phone: account.phone, userInfos: account.users.map(publicFace) }
}

function openLogin(call: Call, account: Account, user: User): object {
  return {
    ...publicFace(user),
    phone: account.phone,
    passToken: issueToken(call.world.memory, 'pass', user.id),
    ...serviceSecrets(call, user.id),
  }
}

const publicFace = ({ id, name, portrait }: User) => ({
  unionid: `plumo-${idOf(id)}`,
  userId: idOf(id),
  name,
  headUrl: portrait,
})

const serviceSecrets = ({ world }: Call, userId: number) => ({
  ssecurity: randomToken(),
  [serviceCookie]: issueToken(world.memory, 'service', userId),
})

/** Sends the phone to the captcha page, unless it comes from there with a proof. */
function requireCaptcha(call: Call, { needsCaptcha }: Account, result: number): void {
  const { captchas, captchaProofs } = call.world
  if (!needsCaptcha || captchaProofs.delete(captchaProof(call))) return
  const captcha = randomToken()
  captchas.add(captcha)
  throw new Refusal(result, '请先完成安全验证', { captchaUrl: ownPage(`/captcha/${captcha}`) })
}

function captchaProof(call: Call): string {
  try {
    const details = JSON.parse(textField(call, 'extraMap'))
    return String(details?.ztIdentityVerificationCheckToken)
  } catch {
    return ''
  }
}
