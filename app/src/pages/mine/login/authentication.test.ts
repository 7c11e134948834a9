/*
 * Runs the app's login, restore, renewal and logout code against a sample server that is started
 * once. The tests share one account manager, one authentication bloc and one navigator, so each of
 * them begins with a logout instead of new objects. A login goes through a new login bloc to the
 * shared authentication bloc. A restart is imitated by clearing the user in memory and letting a
 * second authentication bloc restore from storage. Server faults and delays come from switches set
 * by path, while held answers and a failing storage come from spies.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterEach, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { UserLoginEvent } from '#app/events/user_login_event.ts'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { LoginBloc } from '#app/pages/mine/login/login_bloc.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { openLink, startPages } from '#app/routers/start_pages.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { captchaResult } from '#app/service/account/captcha.ts'
import { previousLogin } from '#app/service/account/login_storage.ts'
import { getSmsCode } from '#app/service/account/passport_login.ts'
import type { UCUserInfo } from '#app/service/account/user_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { initNetWork } from '#app/start_network.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { secureStorage } from '#platform/secure_storage.ts'
import { idOf } from '#sample_server/ids.ts'
import { startServer } from '#sample_server/testing/start_server.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The device is started with the settings that the running server hands out, so the server has to
 * come first.
 */
const { deviceSettings, setSwitch } = await startServer()
const { dataFolder } = startDevice(deviceSettings)
const account = AccountManager.instance
const authentication = AuthenticationBloc.instance
/**
 * Both paths are keys for `setSwitch`: tests use them to make the server refuse, drop or delay the
 * renewal of a login or the answer about rights.
 */
const refresh = '/pass/brindle/login/passToken'
const authority = '/rest/vista/studio/u/auth'

/** Holds back the next answer about the rights of a user until `letCome` is called. */
function holdRights() {
  // Taken from the module before the spy replaces it, so that the held call can still reach the
  // server.
  const { getUserAuthorityInfo } = HttpService
  let letCome = () => {}
  const held = new Promise<void>((resolve) => {
    letCome = resolve
  })
  const asking = vi.spyOn(HttpService, 'getUserAuthorityInfo')
  onTestFinished(() => asking.mockRestore())
  // Only the next call is held; later ones run as usual. The request goes out at once with the
  // cookies of its caller, and just the answer waits.
  asking.mockImplementationOnce(async (cookies) => {
    const answer = await getUserAuthorityInfo(cookies)
    await held
    return answer
  })
  // Callers await `areAskedFor` before they log out or log in again. Otherwise that step could
  // come before the held call has begun, and the test would miss the overlap.
  return { areAskedFor: () => expect.poll(() => asking).toHaveBeenCalled(), letCome }
}

beforeAll(async () => {
  await SpUtil.open()
  initNetWork()
  startPages()
})

beforeEach(async () => {
  // The account manager is shared, so the user of the last test would still be there. `loggedOut`
  // is not awaited here, hence the poll.
  authentication.loggedOut()
  await expect.poll(() => authentication.session.value.state).toBe('unauthenticated')
})
// Brings the real clock back even if the test that moves it fails halfway.
afterEach(() => vi.useRealTimers())

/**
 * The digit picks a user of the sample server: `byPassword(5)` logs in as 13800000005. Users 1 and
 * 5 get in directly, user 2 has to choose between two accounts, user 3 has to pass a captcha, and
 * user 4 has no profile in this app.
 */
const byPassword = (digit: number) => ({
  account: `1380000000${digit}`,
  password: `plumo-${digit}`,
  isAuthCode: false,
})

/**
 * Uses a new bloc each time, because a bloc ignores a press while it is loading; so two logins can
 * overlap. A failed login does not throw: its outcome is the state returned.
 */
async function logIn(credentials = byPassword(1)) {
  const login = new LoginBloc()
  await login.loginButtonPressed(credentials)
  return login.state.value
}

/** Logs in and waits until the login is complete and stored. */
async function logInFully(digit: number): Promise<void> {
  expect(await logIn(byPassword(digit))).toEqual({ kind: 'complete' })
  await expect.poll(() => authentication.session.value.state).toBe('authenticated')
}

/** Restarts the app, and returns the login states that its views see. */
function restart() {
  // Only the memory is cleared, so the new bloc has to find the user in storage. `restore` is not
  // awaited: the returned session may still be `uninitialized`, and callers have to poll it.
  account.user = null
  const restarted = new AuthenticationBloc()
  unawaited(restarted.restore(), 'restoring the login')
  restarted.appStarted()
  return restarted.session
}

test.each([
  ['a phone number', byPassword(1)],
  ['an e-mail address', { ...byPassword(1), account: 'user1@plumo.example' }],
  ['a code', { account: '13800000001', password: '246810', isAuthCode: true }],
])('a user logs in by %s, and is still logged in after a restart', async (_, credentials) => {
  // The log is recorded from the start, because the end of the test searches it for tokens
  // together with the stored files.
  const printed = vi.spyOn(console, 'log')
  if (credentials.isAuthCode) await getSmsCode(credentials.account)
  expect(await logIn(credentials)).toEqual({ kind: 'complete' })
  await expect.poll(() => authentication.session.value.state).toBe('authenticated')
  // The tokens are read now, since `restart` clears the user that holds them.
  const { passToken, ssecurity, serviceToken } = account.user?.ucUserInfo ?? {}

  const session = restart()
  await expect.poll(() => session.value.state).toBe('authenticated')
  expect(account.user?.userInfo.nickName).toBe('林晓晴')
  expect(await HttpService.requestUserInfo()).toMatchObject({ data: {} })
  // The password is taken out of the expected value: if it were remembered, it would be an extra
  // key and `toEqual` would fail.
  const { password, ...remembered } = credentials
  expect(await previousLogin()).toEqual({ ...remembered, phone: credentials.account })

  // Searches the files of the data folder except those under external/album. Reading them as
  // latin1 turns each byte into one character, so a token written as plain text is found in binary
  // files, too.
  const files = readdirSync(dataFolder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && !entry.parentPath.includes(join('external', 'album')))
    .map(({ parentPath, name }) => readFileSync(join(parentPath, name), 'latin1'))
  const readable = [...files, JSON.stringify(printed.mock.calls)].join()
  for (const secret of [passToken, ssecurity, serviceToken]) {
    expect(readable).not.toContain(secret ?? '')
  }
})

test('a captcha is passed on the way, as often as it is asked for', async () => {
  // Waits up to a minute for the captcha page and takes the address from its arguments. The POST
  // stands for the user solving the captcha; its reply becomes the result with which the page
  // would close.
  const captcha = async () => {
    const url = await vi.waitUntil(() => {
      const { name, arguments: args } = appNavigator.top ?? {}
      return name === 'plumo://dock/webView' && (args as { url: string }).url
    }, 60_000)
    const reply = await fetch(url, { method: 'POST' })
    return captchaResult({ type: 'captcha', data: await reply.json() })
  }
  const login = logIn(byPassword(3))
  // This result is dropped on purpose: the call only waits until the page is open, so that the
  // next line can close it with a wrong token.
  await captcha()
  appNavigator.pop({ type: 'captcha', token: 'a wrong one' })
  // The wrong token must not end the login. It has to open the captcha again, and this call waits
  // for that second page.
  appNavigator.pop(await captcha())
  expect(await login).toEqual({ kind: 'complete' })

  // Asking for a code by text message can be held up by a captcha in the same way as a login.
  const code = getSmsCode('13800000003')
  appNavigator.pop(await captcha())
  await code
})

test('the user hears that a text message may have been sent where only the reply is lost', async () => {
  // With `times: 1` the switch is used up by this call and does not disturb later tests.
  await setSwitch({ path: '/pass/brindle/sms/code', loseReply: true, times: 1 })
  await expect(getSmsCode('13800000001')).rejects.toThrow('验证码可能已发出')
})

test('the user chooses one of two accounts with the same phone number', async () => {
  const login = logIn(byPassword(2))
  await expect.poll(() => appNavigator.top?.name).toBe('plumo://dock/multiUser')
  // The array has to match in length, too, so exactly two accounts are offered.
  expect(appNavigator.top?.arguments).toMatchObject({
    users: [{ name: '巷子里火锅' }, { name: '听海民宿', userId: 2100000003n }],
  })
  // The page closes with the id of the chosen user. The second account is taken, so a login that
  // just used the first one would fail the test.
  appNavigator.pop(2100000003n)
  expect(await login).toEqual({ kind: 'complete' })
  expect(account.user).toMatchObject({
    ucUserInfo: { userId: 2100000003n },
    userInfo: { nickName: '听海民宿' },
  })
})

// These are the two users whose login needs a dialog: 2 the choice of an account, 3 the captcha.
test.each([2, 3])('a login page that was left opens no more dialogs, user %i', async (digit) => {
  unawaited(appNavigator.pushNamed('plumo://dock/login'), 'the login page')
  await expect.poll(() => appNavigator.top?.name).toBe('plumo://dock/login')
  const login = logIn(byPassword(digit))
  // The login page goes away while the login is still running. The login must then end as
  // cancelled, with the first page on top and no dialog over it.
  appNavigator.pop()
  expect(await login).toMatchObject({ kind: 'failure', error: '登录已取消' })
  expect(appNavigator.top?.name).toBe('/')
})

test.each([
  [
    'a wrong password',
    { ...byPassword(1), password: '' },
    { kind: 'failure', error: '账号或密码错误', isRefused: true },
  ],
  ['no profile', byPassword(4), { kind: 'inexistence' }],
  ['a captcha left', byPassword(3), { kind: 'captchaNotValid' }],
  ['no choice', byPassword(2), { kind: 'failure', error: '未选择登录账号', isRefused: false }],
])('%s fails a login, and the last user stays logged in', async (_, credentials, outcome) => {
  // Each case runs twice, first with nobody logged in and then with user 5, whose name is 苏禾. A
  // failed login has to leave both situations as they were.
  for (const before of [null, '苏禾']) {
    if (before) await logInFully(5)
    const login = logIn(credentials)
    // A pop without a value stands for a user who leaves the captcha or the choice. It is repeated
    // every 10 ms because the test does not know when such a page opens.
    const closing = setInterval(() => appNavigator.pop(), 10)
    expect(await login).toEqual(outcome)
    clearInterval(closing)
    expect(account.user?.userInfo.nickName ?? null).toBe(before)
  }
})

test('a logout deletes the session from the phone and from all calls', async () => {
  await logInFully(5)
  // User 5 has the first right but not the second. Later tests ask for the second one to notice
  // rights of user 1 that are left over after user 5 has logged in.
  expect([account.hasRight('VIDEO_EDIT'), account.hasRight('MAKE_MICRO_FILM')]).toEqual([
    true,
    false,
  ])
  const told: boolean[] = []
  const listening = eventBus.on(UserLoginEvent).subscribe(({ isLogin }) => told.push(isLogin))
  // Lets the call ahead of a logout fail once: the logout has to go through all the same.
  vi.spyOn(platformApiChannelApi, 'userPreLogout').mockRejectedValueOnce(new Error('no hook'))

  authentication.loggedOut()
  await expect.poll(() => told).toEqual([false])
  listening.unsubscribe()
  expect(authentication.session.value.state).toBe('unauthenticated')
  expect(await HttpService.requestUserInfo()).toMatchObject({ failure: { message: '请先登录' } })
  expect(account.hasRight('VIDEO_EDIT')).toBe(false)
  // The account name outlives the logout, because the login page offers it again. The session does
  // not, as the restart below shows.
  expect(await previousLogin()).toMatchObject({ account: '13800000005' })
  const session = restart()
  await expect.poll(() => session.value.state).toBe('unauthenticated')
  expect(account.userId).toBeNull()
})

test('rights that arrive after a logout are dropped', async () => {
  await logInFully(1)
  const rights = holdRights()
  // The renewal also asks for the rights, and the logout falls between that question and its
  // answer. If the late answer were stored, the restart would find a user again.
  const renewal = account.refreshServiceToken()
  await rights.areAskedFor()
  authentication.loggedOut()
  rights.letCome()
  await renewal
  await expect.poll(() => authentication.session.value.state).toBe('unauthenticated')
  const session = restart()
  await expect.poll(() => session.value.state).toBe('unauthenticated')
  expect(account.hasRight('VIDEO_EDIT')).toBe(false)
})

test.each(['another login', 'a logout'])(
  '%s cancels a login that is still under way',
  async (next) => {
    await logInFully(5)
    // User 1 gets as far as the question about rights while user 5 is still logged in.
    const rights = holdRights()
    const late = logIn(byPassword(1))
    await rights.areAskedFor()
    // Calls go out in the name of the last user until the new login is complete.
    expect(await HttpService.requestUserInfo()).toMatchObject({ data: { nickName: '苏禾' } })
    // The login of user 5 is not held up, because `holdRights` keeps back a single answer, and
    // user 1 is already waiting for it.
    if (next === 'a logout') authentication.loggedOut()
    else await logInFully(5)
    rights.letCome()
    // The late login counts as cancelled, not refused, so the login form does not take it for a
    // wrong password.
    expect(await late).toEqual({ kind: 'failure', error: '登录已取消', isRefused: false })

    // A restart reads the storage, so it also shows what the late login may have written there.
    const session = restart()
    await expect.poll(() => session.value.state).not.toBe('uninitialized')
    expect(session.value.user?.nickName).toBe(next === 'a logout' ? undefined : '苏禾')
    expect(account.hasRight('MAKE_MICRO_FILM')).toBe(false)
  },
)

test('nobody is logged in after the phone has ended the app during a login', async () => {
  await logInFully(1)
  const { write } = secureStorage
  // Fails just the write of this one key, and only when it carries a text; other writes go
  // through. Storage is then left halfway between two users, and the next start must not combine
  // the parts.
  const writing = vi.spyOn(secureStorage, 'write').mockImplementation(async (key, text) => {
    if (key === 'QAccountManagerUserInfoKey' && text) throw new Error('the app has ended')
    await write(key, text)
  })
  // The failed write does not fail the login itself, which still completes in memory. Its effect
  // shows at the next start.
  await logInFully(5)
  writing.mockRestore()
  const session = restart()
  await expect.poll(() => session.value.state).toBe('unauthenticated')
})

test('a link that starts the app finds the user logged in', async () => {
  await logInFully(1)
  account.user = null
  unawaited(authentication.restore(), 'restoring the login')
  authentication.appStarted()
  // The restore was not awaited and may still be running when the link opens. The user must reach
  // the page of the link, not the login page.
  unawaited(openLink('plumo://dock/accountSetting'), 'the link')
  await expect.poll(() => appNavigator.top?.name).toBe('plumo://dock/accountSetting')
  // Takes the navigator back for the tests that follow.
  appNavigator.pop()
})

test('a session that the server refuses is closed', async () => {
  await logInFully(1)
  // Moves the date 31 days ahead, which is 2,678,400,000 ms. Timers stay real, so delays in the
  // app still run.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 31 * 24 * 60 * 60 * 1000 })
  const seen: string[] = []
  restart().listen(({ state }) => seen.push(state))
  // An `authenticated` between the two states would mean that views had shown a user whom the
  // server refuses.
  await expect.poll(() => seen).toEqual(['uninitialized', 'unauthenticated'])
  vi.useRealTimers()
  // With the clock set back, a session that was still stored could be accepted again. This start
  // shows that it has been deleted.
  const session = restart()
  await expect.poll(() => session.value.state).toBe('unauthenticated')
})

/** Replaces the service token with one that has expired; the pass token may still be valid. */
function expire(tokens: Partial<UCUserInfo> = {}): void {
  const { user } = account
  if (!user) throw new Error('nobody is logged in')
  // `tokens` comes last and so wins: `expire({ passToken: 'expired' })` makes both tokens useless,
  // while `expire()` leaves the pass token as it is.
  account.user = { ...user, ucUserInfo: { ...user.ucUserInfo, serviceToken: 'expired', ...tokens } }
}

test('an expired login is renewed once for all waiting calls', async () => {
  await logInFully(1)
  expire()
  const renewals = vi.spyOn(HttpService, 'refreshToken')
  // The three calls go out together with the same expired token. They have to share one renewal
  // instead of starting three.
  const answers = await Promise.all([
    HttpService.requestUserInfo(),
    HttpService.requestMyVideos(1, 3),
    HttpService.requestJobProfessionList(),
  ])
  expect(answers.map(({ failure }) => failure)).toEqual([undefined, undefined, undefined])
  expect(renewals).toHaveBeenCalledOnce()
})

test('the login page opens once if the passport service refuses, too', async () => {
  await logInFully(1)
  expire({ passToken: 'expired' })
  const opened: string[] = []
  // No page is opened; the names are recorded, so the test can tell how often the login page was
  // asked for.
  const push = vi.spyOn(appNavigator, 'pushNamed').mockImplementation(async (name) => {
    opened.push(name)
    return undefined
  })
  const [user, home] = await Promise.all([
    HttpService.requestUserInfo(),
    HttpService.requestHomeArticleData(),
  ])
  expect(user.failure?.refusal?.resultCode).toBe(401)
  // It needs no login, and comes without the one that has ended.
  expect(home.failure).toBeUndefined()
  await expect.poll(() => opened).toEqual(['plumo://dock/login'])
  expect(account.isLogin).toBe(false)
  push.mockRestore()
})

test('a busy passport service ends no login', async () => {
  await logInFully(1)
  expire()
  // Refuses the first renewal only. That call fails, but the user stays, and the next call renews
  // the login and succeeds.
  await setSwitch({ path: refresh, refuse: true, times: 1 })
  expect(await HttpService.requestUserInfo()).toMatchObject({ failure: {} })
  expect(account.isLogin).toBe(true)
  expect(await HttpService.requestUserInfo()).toMatchObject({ data: {} })
})

test.each([
  [refresh, { drop: true }],
  [refresh, { refuse: true }],
  [authority, { drop: true }],
  [authority, { refuse: true }],
])('the user stays, with all rights, while %s fails: %o', async (path, effect) => {
  await logInFully(1)
  // Without `times` the switch stays on until it is set again without an effect. That happens
  // below, before the call that needs the service to work.
  await setSwitch({ path, ...effect })
  const session = restart()
  await expect.poll(() => session.value.state).not.toBe('uninitialized')
  await setSwitch({ path })
  expect(session.value.state).toBe('authenticated')
  expect(await HttpService.requestUserInfo()).toMatchObject({ data: {} })
  expect(account.hasRight('MAKE_TEMPLATE_VIDEO')).toBe(true)
})

// The late answer is once a successful renewal and once a refusal. The first must not bring user 1
// back, and the second must not log user 5 out.
test.each([{}, { refuse: true }])(
  'a late answer about the last user, %o, does not affect the next one',
  async (effect) => {
    await logInFully(1)
    // The renewal of user 1 is answered 300 ms late, so that the login of user 5 can overtake it.
    await setSwitch({ path: refresh, delay: 300, times: 1, ...effect })
    const session = restart()
    // Waits until user 1 is restored; otherwise user 5 could log in before there is anything to
    // overtake.
    await expect.poll(() => account.userId).toBe(String(idOf(2100000001)))
    await logInFully(5)
    await expect.poll(() => session.value.state).toBe('authenticated')

    // The second restart checks that the late answer has not changed the storage either.
    const next = restart()
    await expect.poll(() => next.value.state).toBe('authenticated')
    expect(await HttpService.requestUserInfo()).toMatchObject({ data: { nickName: '苏禾' } })
    expect(account.hasRight('MAKE_MICRO_FILM')).toBe(false)
  },
)

test('a logout does not wait for a server that is slow to renew the login', async () => {
  await logInFully(1)
  await setSwitch({ path: refresh, delay: 8000, times: 1 })
  // Written out instead of calling `restart`, because the test needs the bloc itself to log out
  // while the renewal is still waiting for its answer.
  const restarted = new AuthenticationBloc()
  unawaited(restarted.restore(), 'restoring the login')
  restarted.appStarted()
  restarted.loggedOut()
  await expect.poll(() => restarted.session.value.state).toBe('unauthenticated')
  expect(account.isLogin).toBe(false)
})
