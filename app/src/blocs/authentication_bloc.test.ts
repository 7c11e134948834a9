/*
 * Runs the login state through login changes from another window, a failed logout and a silent
 * phone, with toast and stored login mocked. AccountManager.instance stays real and is shared by
 * the tests, so a user left there by one test is seen by the next. Each test sets what readUser
 * gives, calls restore and then appStarted, and polls the session, because the bloc works through
 * a queue.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as LoginStorage from '#app/service/account/login_storage.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { unawaited } from '#toolkit/unawaited.ts'

vi.mock('#app/components/standard/standard_toast_widget.tsx')
vi.mock(import('#app/service/account/login_storage.ts'), async (original) => ({
  ...(await original()),
  readUser: vi.fn(),
  replaceUser: vi.fn(),
}))

/**
 * A channel object never receives its own messages, so this second one can play the other window.
 */
const otherWindow = new BroadcastChannel(LoginStorage.kLoginChanges)
afterAll(() => otherWindow.close())

test('a login or logout in one window counts in all', async () => {
  const account = AccountManager.instance
  const stored = vi.mocked(LoginStorage.readUser).mockResolvedValue(loggedInUser())
  vi.spyOn(account, 'refreshServiceToken').mockResolvedValue(true)
  const { session } = AuthenticationBloc.instance
  unawaited(AuthenticationBloc.instance.restore(), 'restoring the login')
  // The restore leaves the state "uninitialized"; only the refresh started here moves it on.
  AuthenticationBloc.instance.appStarted()
  await expect.poll(() => session.value.state).toBe('authenticated')

  const before = session.value
  const userOf = (userId: number, token: string) =>
    loggedInUser({ userId, 'brindle.lumex_st': token })
  // With an unchanged user id the bloc returns early: the account gets the new token, but the
  // session keeps the very same object.
  stored.mockResolvedValue(userOf(7, 'a newer token'))
  otherWindow.postMessage(null)
  await expect.poll(() => account.cookies['brindle.lumex_st']).toBe('a newer token')
  expect(session.value).toBe(before)

  const other = userOf(8, 'token')
  stored.mockResolvedValue(other)
  otherWindow.postMessage(null)
  await expect.poll(() => session.value.user).toBe(other.userInfo)
  stored.mockResolvedValue(null)
  otherWindow.postMessage(null)
  await expect.poll(() => session.value).toEqual({ state: 'unauthenticated', user: null })
  expect(account.userId).toBeNull()
  // Following another window only reads. The login was already stored there.
  expect(LoginStorage.replaceUser).not.toHaveBeenCalled()
})

test('a logout that cannot be stored is told, and can be repeated', async () => {
  const account = AccountManager.instance
  const user = loggedInUser()
  vi.mocked(LoginStorage.readUser).mockResolvedValue(user)
  vi.spyOn(account, 'refreshServiceToken').mockResolvedValue(true)
  const authentication = new AuthenticationBloc()
  const { session } = authentication
  unawaited(authentication.restore(), 'restoring the login')
  authentication.appStarted()
  await expect.poll(() => session.value.state).toBe('authenticated')

  // Only the first write fails. The bloc then puts the user and the old state back, so the second
  // logout finds somebody to log out.
  vi.mocked(LoginStorage.replaceUser).mockRejectedValueOnce(new Error('the disk is broken'))
  authentication.loggedOut()
  await expect.poll(() => vi.mocked(showQToast).mock.calls).toEqual([['退出登录失败，请重试']])
  expect(session.value).toEqual({ state: 'authenticated', user: user.userInfo })
  authentication.loggedOut()
  await expect.poll(() => session.value).toEqual({ state: 'unauthenticated', user: null })
})

test('a phone that never tells who is logged in holds up no login', async () => {
  vi.useFakeTimers()
  // This promise never settles, so the restore can end only by giving up within the 20 seconds of
  // fake time.
  vi.mocked(LoginStorage.readUser).mockReturnValueOnce(new Promise(() => {}))
  const authentication = new AuthenticationBloc()
  const restored = authentication.restore()
  await vi.advanceTimersByTimeAsync(20_000)
  vi.useRealTimers()
  await restored
  authentication.appStarted()
  await expect.poll(() => authentication.session.value.state).toBe('unauthenticated')
})
