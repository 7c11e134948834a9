import { afterAll, expect, test, vi } from 'vitest'
import { AuthenticationBloc, kLogouts } from '#app/blocs/authentication_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as LoginStorage from '#app/service/account/login_storage.ts'

vi.mock('#app/service/account/login_storage.ts')

const otherWindow = new BroadcastChannel(kLogouts)
afterAll(() => otherWindow.close())

test('whoever logs out in one window is logged out in all, and a new login stays', async () => {
  const account = AccountManager.instance
  const userInfo = { userId: 7 }
  vi.spyOn(account, 'isPersisted').mockImplementation(async () => {
    Object.assign(account, { userInfo, ucUserInfo: { userId: 7, serviceToken: 'token' } })
    return true
  })
  vi.spyOn(account, 'refreshServiceToken').mockResolvedValue(true)
  const bloc = AuthenticationBloc.instance
  bloc.appStarted()
  await expect.poll(() => bloc.session.value.state).toBe('authenticated')

  otherWindow.postMessage('8')
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(bloc.session.value.state).toBe('authenticated')
  otherWindow.postMessage('7')
  await expect.poll(() => bloc.session.value).toEqual({ state: 'unauthenticated', user: null })
  expect(LoginStorage.deleteUser).not.toHaveBeenCalled()
})
