import { appNavigator } from '#app/routers/app_navigator.ts'
import { globalInterceptors } from '#app/routers/root_page.i.ts'
import { kRoutes } from '#app/routers/root_page.q.ts'
import { consentGiven, waitForConsent } from '#app/service/privacy_consent.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Called once, at start-up: from here on every page opens by its URL. The first one is there. */
export function startPages(isLogin: () => boolean): void {
  appNavigator.init({ pages: kRoutes, interceptors: globalInterceptors(isLogin) })
  unawaited(appNavigator.pushPage('/'), 'opening the first page')
}

/**
 * Resolves when the notice is there, if there is one: already over the first view, so that nobody
 * sees or touches what lies below.
 */
export async function showPrivacyIfNeeded(): Promise<void> {
  if (!(await waitForConsent())) return
  const PrivacyDialogManager = await import('#app/pages/mine/privacy_dialog_manager.tsx')
  PrivacyDialogManager.show()
}

/** For a link from outside the app, which waits until the user has agreed to the privacy notice. */
export async function openLink(url: string): Promise<void> {
  await consentGiven()
  await appNavigator.followLink(url)
}
