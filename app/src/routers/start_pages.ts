import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { globalInterceptors } from '#app/routers/root_page.i.ts'
import { kRoutes } from '#app/routers/root_page.q.ts'
import { consentGiven, waitForConsent } from '#app/service/privacy_consent.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Called once, at start-up: makes every page available by its URL. */
export function startPages(): void {
  appNavigator.init({ pages: kRoutes, interceptors: globalInterceptors })
  unawaited(appNavigator.pushPage('/'), 'opening the first page')
}

/**
 * Shows the privacy notice to users who have not agreed yet. Resolves when it covers the first
 * view, so that nobody sees or touches the app below.
 */
export async function showPrivacyIfNeeded(): Promise<void> {
  if (!(await waitForConsent())) return
  const PrivacyDialogManager = await import('#app/pages/mine/privacy_dialog_manager.tsx')
  PrivacyDialogManager.show()
}

/** Opens a link from outside the app, as soon as the user has agreed to the privacy notice. */
export async function openLink(url: string): Promise<void> {
  await consentGiven()
  // Pages that need no login, such as a live lesson, show less without one.
  await AuthenticationBloc.instance.restore()
  await appNavigator.followLink(url)
}
