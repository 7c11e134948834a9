import { type AppState, appStates } from '#platform/app_life.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** Where the app is now: it starts in sight. */
export const appState = new Notifier<AppState>('resumed')

appStates.subscribe((state) => {
  appState.value = state
})
