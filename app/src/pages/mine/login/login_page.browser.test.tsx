/*
 * Tests the login page in a browser, with its real form, navigator and overlays. There is no
 * server behind it: the login of the authentication bloc, the HTTP requests and the secure storage
 * of the host are replaced. The view is rendered once, and each test pushes a login page onto the
 * shared navigator after or before it sets what the next login or request will return. Pages,
 * stored values and the spy on the login are reset before each test.
 */
import { createRoot } from 'react-dom/client'
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import LoginPage from '#app/pages/mine/login/login_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountInexistenceError } from '#app/service/account/account_manager.ts'
import { PassportRefusal } from '#app/service/account/passport_login.ts'
import { replyOf } from '#app/service/network/testing/reply.ts'
import { HttpManager, NetworkError } from '#packages/plumo_network/index.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { type SecureStorageService, secureStorageChannel } from '#platform/secure_storage.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * What the page finds in secure storage. Tests fill it before they open the page, which reads it
 * on opening.
 */
const stored = new Map<string, string>()
/**
 * Each read waits for this promise, so a test can replace it to hold back the answers of the
 * storage.
 */
let storageIsReady = Promise.resolve()
const [app, host] = linkPair()
serveHostService<SecureStorageService>(secureStorageChannel, host, {
  async read(key) {
    await storageIsReady
    return stored.get(key) ?? null
  },
  // Writes are dropped: the map holds only what a test has put there.
  write: async () => {},
})
connectHost(app)
unawaited(appNavigator.push({ name: '/', view: '首页' }), 'the first page')
createRoot(document.body).render(
  <OverlayLayer>
    <NavigatorView navigator={appNavigator} />
  </OverlayLayer>,
)

const login = vi.spyOn(AuthenticationBloc.instance, 'logIn')
const request = vi.spyOn(HttpManager.instance, 'request')
/**
 * Prepares the answer to one request. The tests use 1 for a code that was sent, and 0 with a
 * message for a refusal.
 */
const answerSmsCall = (resultCode: number, message = '') =>
  request.mockResolvedValueOnce(replyOf({ result: resultCode, error_msg: message }))

const button = (name: string) => page.getByRole('button', { name, exact: true })
const field = (name: string) => page.getByRole('textbox', { name, exact: true })
const agree = () => page.getByRole('checkbox', { name: '已阅读并同意' }).click()

beforeEach(() => {
  // The condition is never met, so popping does not stop at a page that the last test left open.
  appNavigator.popUntil(() => false)
  stored.clear()
  login.mockReset()
})

function openLoginPage() {
  // The promise settles when the page is closed, which lets a test wait for the page to close by
  // itself.
  const closed = appNavigator.push({ name: 'login', view: <LoginPage />, transition: 'none' })
  return { closed }
}

test('a login needs the agreement; two wrong passwords lead to a login by code', async () => {
  const { closed } = openLoginPage()
  // The form sets the focus only after a delay of 300 ms; keys typed earlier would not reach the
  // field.
  await expect.element(field('邮箱或手机号')).toHaveFocus()
  await userEvent.keyboard('13800000001')
  await expect.element(button('登录')).toBeDisabled()
  await field('密码').fill('wrong')
  // Enter submits the form through its hidden submit button, and without the agreement it gets no
  // further than the message.
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText(/^请阅读并同意/)).toBeVisible()
  expect(login).not.toHaveBeenCalled()

  await agree()
  // Two network failures come first, to show that they do not count as wrong passwords.
  const offline = new NetworkError(-1, '网络连接失败，请检查网络')
  login.mockRejectedValueOnce(offline).mockRejectedValueOnce(offline)
  for (let tries = 0; tries < 2; tries++) {
    await button('登录').click()
    await expect.element(page.getByText(offline.message)).toBeVisible()
  }
  // Keeps the next login pending, so the test can see that the old message goes away when an
  // attempt starts, not when a new message replaces it.
  let refuse = (_: Error) => {}
  const answer = new Promise<void>((_, reject) => {
    refuse = reject
  })
  login.mockReturnValueOnce(answer)
  await button('登录').click()
  await expect.element(page.getByText(offline.message)).not.toBeInTheDocument()
  const refusal = new PassportRefusal(200, '账号或密码错误')
  refuse(refusal)
  login.mockRejectedValue(refusal)
  await expect.element(page.getByText('账号或密码错误')).toBeVisible()
  // Three logins have failed, but only one was refused, so the count is 1 and no dialog opens. The
  // next click makes it 2.
  expect(page.getByRole('alertdialog').query()).toBeNull()
  await button('登录').click()
  await page.getByRole('alertdialog').getByRole('button', { name: '验证码登录' }).click()

  // The digits of the account were taken over to the phone field. The password was not taken over
  // as the code, so the button is disabled again.
  await expect.element(field('手机号')).toHaveValue('13800000001')
  await expect.element(button('登录')).toBeDisabled()
  // A refusal leaves the button for the code in place, to be pressed again at once. Only a code
  // that was sent starts the countdown and moves the focus to the code field.
  answerSmsCall(0, '发送太频繁')
  await button('获取验证码').click()
  await expect.element(page.getByText('发送太频繁')).toBeVisible()
  answerSmsCall(1)
  await button('获取验证码').click()
  await expect.element(page.getByRole('button', { name: /^\d+s$/ })).toBeDisabled()
  await expect.element(field('验证码')).toHaveFocus()

  // Drops the standing refusal and the calls so far, so that the last check sees this login alone.
  login.mockReset().mockResolvedValueOnce()
  await userEvent.keyboard('246810{Enter}')
  await closed
  expect(login.mock.calls).toEqual([
    [{ account: '13800000001', password: '246810', isAuthCode: true }],
  ])
})

test('a login goes on when the user leaves, and closes no other page', async () => {
  openLoginPage()
  await field('邮箱或手机号').fill('a@plumo.example')
  await field('密码').fill('secret')
  await agree()
  let finish = () => {}
  login.mockReturnValueOnce(
    new Promise((resolve) => {
      finish = resolve
    }),
  )
  await button('登录').click()
  await expect.element(page.getByRole('progressbar')).toBeVisible()
  await button('返回').click()
  // The login completes when its page is gone and another one is on top. The form must not close
  // that page in place of its own.
  unawaited(appNavigator.push({ name: 'other', view: '别处' }), 'another page')
  finish()
  await expect.element(page.getByText('别处')).toBeVisible()
  expect(appNavigator.top?.name).toBe('other')
})

test('a user without an account in the app is told where to register', async () => {
  openLoginPage()
  login.mockRejectedValueOnce(new AccountInexistenceError())
  await field('邮箱或手机号').fill('13800000004')
  await field('密码').fill('plumo-4')
  await agree()
  await button('登录').click()
  await expect.element(page.getByRole('heading', { name: '账号不存在' })).toBeVisible()
})

// `shown` holds the text expected in the account field and then, after the change of mode, in the
// phone field. Type 1 is a login by code: ten digits are no phone number, so nothing is offered.
// With type 0 the phone stands in for a missing account, and an e-mail address is not taken over
// to the phone field.
test.each([
  { type: '1', account: '13800000001', phone: null, shown: ['13800000001', '13800000001'] },
  { type: '1', account: '1380000000', phone: '13800000001', shown: ['', ''] },
  { type: '0', account: null, phone: '13800000002', shown: ['13800000002', '13800000002'] },
  { type: '0', account: 'a@b.example', phone: '13800000002', shown: ['a@b.example', ''] },
])('offers the account of the last login: $type $account', async (previous) => {
  const { type, account, phone, shown } = previous
  for (const [name, value] of Object.entries({ Type: type, Account: account, Phone: phone })) {
    if (value) stored.set(`QAccountManagerPrevious${name}Key`, value)
  }
  openLoginPage()
  await expect.element(field('邮箱或手机号')).toHaveValue(shown[0])
  await button('验证码登录').click()
  await expect.element(field('手机号')).toHaveValue(shown[1])
})

test('the account of the last login does not mix with typed text', async () => {
  stored.set('QAccountManagerPreviousAccountKey', 'old@plumo.example')
  let answer = () => {}
  // The storage answers only after the user has clicked into the field. The stored name then comes
  // too late and has to be dropped.
  storageIsReady = new Promise((resolve) => {
    answer = resolve
  })
  openLoginPage()
  await field('邮箱或手机号').click()
  answer()
  // Gives the late name a frame to reach the field. If it did, the typed text would be mixed with
  // it.
  await new Promise(requestAnimationFrame)
  await userEvent.keyboard('new@plumo.example')
  await expect.element(field('邮箱或手机号')).toHaveValue('new@plumo.example')
})
