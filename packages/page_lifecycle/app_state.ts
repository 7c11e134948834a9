import { type AppState, appStates } from '#platform/app_lifecycle.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** The app's lifecycle state; it starts as "resumed". */
export const appState = new Notifier<AppState>('resumed')

appStates.subscribe((state) => {
  appState.value = state
})
