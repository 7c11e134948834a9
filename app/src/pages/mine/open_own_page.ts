import { appNavigator } from '#app/routers/app_navigator.ts'
import { QException } from '#packages/qrouter_generator/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Opens a page of the Mine tab, or the login page if it needs a login. */
export function openOwnPage(page: string): void {
  const opening = appNavigator.pushNamed(`plumo://dock/${page}`).catch((error) => {
    if (!(error instanceof QException && error.code === 6001)) throw error
  })
  unawaited(opening, `opening ${page}`)
}
