import { appNavigator } from '#app/routers/app_navigator.ts'
import { globalInterceptors } from '#app/routers/root_page.i.ts'
import { kRoutes } from '#app/routers/root_page.q.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Called once, at start-up: from here on every page opens by its URL. The first one is there. */
export function startPages(isLogin: () => boolean): void {
  appNavigator.init({ pages: kRoutes, interceptors: globalInterceptors(isLogin) })
  unawaited(appNavigator.pushPage('/'), 'opening the first page')
}

let consent: Promise<unknown> = Promise.resolve()

/** Already over the first view, so that nobody sees or touches what lies below. */
export async function showPrivacyIfNeeded(): Promise<void> {
  const asking = askForConsent()
  // The phone may take longer to answer than the first view waits.
  consent = asking.then(({ given }) => given).catch(() => {})
  await asking
}

/** Resolves when the notice is there, if there is one. `given` resolves when the user has agreed. */
async function askForConsent(): Promise<{ readonly given: Promise<unknown> | undefined }> {
  const PrivacyDialogManager = await import('#app/pages/mine/privacy_dialog_manager.tsx')
  const isNeedShow = await PrivacyDialogManager.isNeedShow()
  return { given: isNeedShow ? PrivacyDialogManager.show() : undefined }
}

/** For a link from outside the app, which waits until the user has agreed to the privacy notice. */
export async function openLink(url: string): Promise<void> {
  await consent
  await appNavigator.pushNamed(url)
}
