/*
 * Drives the navigator with the app's own route table and compares the names on its stack after
 * each step. The tests share one navigator, one account and one consent, so their order matters:
 * the first calls `startPages`, whose '/' stays at the bottom for the rest. The consent given in
 * the privacy test is what lets the later calls of `openLink` go on.
 */
import { firstValueFrom } from 'rxjs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { AppTab } from '#app/events/app_tab.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { checkLogin, leaveLoginCheck } from '#app/routers/check_login.ts'
import { openLink, showPrivacyIfNeeded, startPages } from '#app/routers/start_pages.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { giveConsent } from '#app/service/privacy_consent.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { unawaited } from '#toolkit/unawaited.ts'

startDevice()
/**
 * A function, so that `expect.poll` reads the stack afresh on each try.
 */
const names = () => appNavigator.routes.value.map(({ name }) => name)

test('shows the login page in place of one that needs a login', async () => {
  startPages()
  expect(names()).toEqual(['/'])

  // Not awaited yet: the push settles only after the login page has gone.
  const refused = appNavigator.pushNamed('plumo://dock/accountSetting')
  await expect.poll(names).toEqual(['/', 'plumo://dock/login'])
  // Even with a user set before the login page closes, the push still rejects. The page opens on
  // the second try.
  AccountManager.instance.user = loggedInUser()
  appNavigator.pop()
  await expect(refused).rejects.toMatchObject({ code: 6001, desc: '需要登录' })
  expect(names()).toEqual(['/'])

  const opened = appNavigator.pushNamed('plumo://dock/accountSetting')
  await expect.poll(names).toEqual(['/', 'plumo://dock/accountSetting'])
  appNavigator.pop()
  await opened
})

test('taps right after the start wait until the phone tells who is logged in', async () => {
  const restoring = vi.spyOn(AuthenticationBloc.instance, 'restore')
  // Resolves in a later task, so both taps and the new user below come before the answer.
  restoring.mockImplementation(() => new Promise((resolve) => setTimeout(resolve)))
  onTestFinished(() => restoring.mockRestore())
  AccountManager.instance.user = null
  // Leaving the check at once makes it resolve with false, though a user is there by then.
  const left = checkLogin()
  leaveLoginCheck()
  // The first tap is refused and the second opens, so the page is on the stack once, not twice.
  const taps = [1, 2].map(() => appNavigator.pushNamed('plumo://dock/accountSetting'))
  AccountManager.instance.user = loggedInUser()
  expect(await left).toBe(false)
  await expect(taps[0]).rejects.toMatchObject({ code: 6001 })
  await expect.poll(names).toEqual(['/', 'plumo://dock/accountSetting'])
  appNavigator.pop()
  await taps[1]
})

test.each([
  'plumo://dock/common/photoPick?fromPickedMedia=x',
  'https://www.plumo.example?alias=/webView&url=javascript:alert',
])('opens nothing with a wrong argument: %s', async (url) => {
  await expect(appNavigator.pushNamed(url)).rejects.toThrow(TypeError)
  expect(names()).toEqual(['/'])
})

test('a link from outside opens when the user has agreed to the privacy notice', async () => {
  const shown = showPrivacyIfNeeded()
  unawaited(openLink('https://www.plumo.example/'), 'the link')
  await shown
  const notice = appNavigator.top
  // Gives the link a chance to open too early. The stack checked below shows that it has not, and
  // that `popUntil` leaves the notice in place.
  await new Promise((resolve) => setTimeout(resolve))
  appNavigator.popUntil(({ name }) => name === '/')
  expect(names()).toEqual(['/', 'privacyNotice'])
  giveConsent()
  if (notice) appNavigator.close(notice)
  await expect.poll(names).toEqual(['/', 'plumo://dock/webView'])
})

test('a link to a page without a login waits for the stored one, too', async () => {
  appNavigator.popUntil(({ name }) => name === '/')
  let tell = () => {}
  // The executor runs at once, so `tell` is the real resolver before it is called below.
  const answer = new Promise<void>((resolve) => {
    tell = resolve
  })
  const restoring = vi.spyOn(AuthenticationBloc.instance, 'restore').mockReturnValue(answer)
  onTestFinished(() => restoring.mockRestore())
  unawaited(openLink('plumo://dock/college/liveDetail?lessonId=7'), 'the link')
  await new Promise((done) => setTimeout(done))
  expect(names()).toEqual(['/'])
  tell()
  await expect.poll(names).toEqual(['/', 'plumo://dock/college/liveDetail'])
})

test.each([
  ['plumo://dock/video/editor', AppTab.CreationPage],
  ['https://www.plumo.example?alias=/crop', AppTab.CreationPage],
  ['plumo://dock/caseDetail?id=7', AppTab.AfflatusPage],
])('a link without the data of its page leads to a tab: %s', async (url, tab) => {
  appNavigator.popUntil(({ name }) => name === '/')
  // Subscribes before the link is followed, since the event fires while `openLink` runs.
  const wish = firstValueFrom(eventBus.on(AppTab))
  await openLink(url)
  expect(await wish).toBe(tab)
  expect(names()).toEqual(['/'])
})
