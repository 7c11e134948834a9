/*
 * Tests logging in, sessions and signatures against a server that is started anew for each test,
 * with a phone that is not logged in. `phone.call` signs a request, and `phone.carry` takes over
 * the login from a reply; some tests change the cookies directly to play a phone with old or
 * mismatched ones. The call for the user's profile serves as the probe: it gives 401 without a
 * valid session and 1 with one.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type SampleServer, startSampleServer } from '#sample_server/app.ts'
import { Phone } from '#sample_server/testing/phone.ts'

const signKey = 'a key for tests'
const profile = '/rest/vistaStudio/userCentor/user/info'
const day = 24 * 60 * 60 * 1000

let server: SampleServer
let phone: Phone

beforeEach(async () => {
  // Keeps the server's log output out of the test report.
  vi.spyOn(console, 'log').mockReturnValue()
  server = await startSampleServer({ port: 0, signKey })
  phone = new Phone(server.origin, signKey)
})

afterEach(async () => {
  vi.useRealTimers()
  await server.close()
})

test.each([
  [
    'by phone number',
    '/pass/brindle/email/loginAccount',
    { account: '13800000001', password: 'plumo-1' },
  ],
  [
    'by e-mail',
    '/pass/brindle/email/loginAccount',
    { account: 'user1@plumo.example', password: 'plumo-1' },
  ],
  ['by code', '/pass/brindle/login/mobileCode', { phone: '13800000001', smsCode: '246810' }],
])('somebody logs in %s and is known from then on', async (_, path, fields) => {
  // The call before the login proves that the later success comes from the login and not from an
  // open endpoint.
  expect(await phone.call(profile)).toMatchObject({ result: 401, error_msg: '请先登录' })
  phone.carry(await phone.call(path, fields))
  expect(await phone.call(profile)).toMatchObject({ result: 1, data: { nickName: '林晓晴' } })
})

test.each([
  [
    '/pass/brindle/email/loginAccount',
    { account: '13800000001', password: 'plumo-2' },
    '账号或密码错误',
  ],
  ['/pass/brindle/email/loginAccount', { account: '13800000001' }, '账号或密码错误'],
  ['/pass/brindle/login/mobileCode', { phone: '13800000001', smsCode: '000000' }, '验证码错误'],
  ['/pass/brindle/sms/code', { phone: '13900000000' }, '该手机号尚未注册'],
])('%s refuses %j', async (path, fields, error_msg) => {
  const reply = await phone.call(path, fields)
  // `toEqual` allows no further fields, so a refusal can't carry tokens or user data along. A
  // missing password gets the same message as a wrong one.
  expect(reply).toEqual({ result: expect.any(Number), error_msg })
  expect(reply.result).not.toBe(1)
})

test('a captcha is asked for, and each passed one is good for one call', async () => {
  const fields = { account: '13800000003', password: 'plumo-3', extraMap: '{}' }
  const asked = await phone.call('/pass/brindle/email/loginAccount', fields)
  expect(asked.result).toBe(100110013)
  const codeAsked = await phone.call('/pass/brindle/sms/code', { phone: '13800000003' })
  // Both calls ask for a captcha, but each with a result code of its own.
  expect(codeAsked.result).toBe(110110013)

  const { token } = await (await fetch(asked.captchaUrl, { method: 'POST' })).json()
  // A captcha can be passed only once; its address is gone afterwards.
  expect((await fetch(asked.captchaUrl, { method: 'POST' })).status).toBe(404)
  // `extraMap` is JSON text within a field, so it is written to a string before the call itself
  // is.
  const extraMap = JSON.stringify({
    ztIdentityVerificationType: '2',
    ztIdentityVerificationCheckToken: token,
  })
  const passed = { ...fields, extraMap }
  expect((await phone.call('/pass/brindle/email/loginAccount', passed)).result).toBe(1)
  // The first login has used up the token, so the very same fields lead to a new captcha.
  expect((await phone.call('/pass/brindle/email/loginAccount', passed)).result).toBe(100110013)
})

test('who shares a phone number picks one of the users', async () => {
  // The rest of the reply must hold nothing but these two fields: there is no session until a user
  // has been picked.
  const { multiUserToken, userInfos, ...reply } = await phone.logIn(2)
  expect(reply).toEqual({ result: 1, phone: '13800000002' })
  const pick = { multiUserToken, phone: '13800000002', targetUserId: userInfos[1].userId }
  const path = '/pass/brindle/login/multiUserToken'
  // User 2100000001 doesn't share this number. The refused pick leaves the token usable, as the
  // next call shows; only a successful pick uses it up.
  expect((await phone.call(path, { ...pick, targetUserId: 2100000001 })).result).not.toBe(1)
  phone.carry(await phone.call(path, pick))
  expect((await phone.call(profile)).data.nickName).toBe(userInfos[1].name)
  expect((await phone.call(path, pick)).result).not.toBe(1)
})

test('an account without a profile and one with a single right say so', async () => {
  await phone.logIn(4)
  expect((await phone.call(profile)).result).toBe(2301)
  await phone.logIn(5)
  expect((await phone.call('/rest/vista/studio/u/auth')).data).toEqual({
    authorities: ['VIDEO_EDIT'],
  })
})

test('a session runs out and is renewed by the pass token', async () => {
  const { passToken } = await phone.logIn(1)
  // The server runs in this process and sees the faked date too, so its session is now eight days
  // old.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 8 * day })
  expect((await phone.call(profile)).result).toBe(401)

  // Only the pass token is left, so the renewal can't lean on the old session.
  phone.cookies = { passToken }
  const renewed = await phone.call('/pass/brindle/login/passToken')
  expect(renewed.ssecurity).toEqual(expect.any(String))
  phone.carry(renewed)
  expect((await phone.call(profile)).result).toBe(1)
})

test('nobody gets at films, rights or interests without a login', async () => {
  // With the seven statistics calls, 17 paths are tried. They all get the same fields, whether
  // they read them or not, and must answer 401 regardless.
  const paths = [
    '/rest/vista/studio/media/upload/prepare',
    '/rest/vista/studio/u/auth',
    '/rest/vistaStudio/microfilm/app/produce',
    '/rest/vistaStudio/my/product/delete',
    '/rest/vistaStudio/my/product/list',
    '/rest/vistaStudio/my/product/polling',
    '/rest/vistaStudio/my/product/upload',
    '/rest/vistaStudio/userCentor/operateIndustryPreference',
    '/rest/vistaStudio/userCentor/preferenceIndustryId/list',
    '/rest/vista/studio/user/app/allAccount',
    ...['list', 'info', 'overview', 'effect', 'behavior', 'use/info', 'use/top'].map(
      (path) => `/rest/creative/statistics/asset/analysis/app/${path}`,
    ),
  ]
  const fields = { productIds: [], sourceType: 3, photoId: 1 }
  const replies = await Promise.all(paths.map((path) => phone.call(path, fields)))
  expect(replies.map(({ result }) => result)).toEqual(paths.map(() => 401))
})

test('a session is no good for another user', async () => {
  await phone.logIn(1)
  // The session cookies still belong to user 1; only the claimed id changes, and that alone must
  // end in 401.
  phone.cookies.userId = '2100000006'
  expect((await phone.call(profile)).result).toBe(401)
})

test('with a folder of its own the server knows its users after a restart, but keeps no token', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'plumo-test-'))
  const first = await startSampleServer({ port: 0, signKey, folder })
  const before = new Phone(first.origin, signKey)
  const login = await before.logIn(1)
  await first.close()
  // The second server has another signing key but the same folder, so the login is recognised from
  // what is stored there and does not depend on the key.
  const second = await startSampleServer({ port: 0, signKey: 'another key', folder })
  const after = new Phone(second.origin, 'another key')
  after.carry(login)
  expect((await after.call(profile)).result).toBe(1)
  // Phones that logged in with an earlier version have stored the short id.
  after.cookies.userId = '2100000001'
  expect((await after.call(profile)).result).toBe(1)
  await second.close()
  // The file is read after both servers have closed, so it holds what they left behind.
  expect(readFileSync(join(folder, 'memory.json'), 'utf8')).not.toContain(login.passToken)
  rmSync(folder, { recursive: true, maxRetries: 3 })
})

/**
 * This endpoint needs no login and ignores its input, so the replies below depend on the signature
 * alone.
 */
const configs = '/rest/vistaStudio/common/configs'

test('the signature covers the sorted query and the body', async () => {
  const body = '{"text":"你好/世界"}'
  // The signed text shows the rules: keys are sorted with capitals first, the last value of a
  // repeated key counts (`b=2`, not `b=0`), `+` is read as a space, and the body follows unchanged
  // after `json=`.
  const signature = phone.sign(`A=3&a=1 &b=2&qtimestamp=5&json=${body}`)
  const query = 'b=0&b=2&a=1+&qtimestamp=5&A=3'
  expect((await phone.send(configs, body, { signature, query })).result).toBe(1)
  // Each case breaks one thing: the body differs from the signed one, the query has an extra
  // field, the signature is empty, or it was made with another key.
  for (const [sent, call] of [
    ['{"text":"你好"}', { signature, query }],
    [body, { signature, query: `${query}&c=1` }],
    [body, { signature: '', query }],
    [body, { signature: new Phone('', 'a wrong key').sign(`qtimestamp=1&json=${body}`) }],
  ] as const) {
    expect(await phone.send(configs, sent, call)).toEqual({ result: 403, error_msg: '签名错误' })
  }
})
