import { appNavigator } from '#app/routers/app_navigator.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Opens the page of one-click films, at one of its samples. */
export function openMicroMovie(sample: number): void {
  const opening = appNavigator.pushNamed('plumo://dock/microMovie', {
    defaultIndex: String(sample),
  })
  unawaited(opening, 'opening the one-click films')
}
