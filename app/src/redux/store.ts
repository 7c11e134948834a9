/** The app-wide store. An action that reads, asks or waits is a plain function that dispatches. */

import { useSyncExternalStore } from 'react'
import { legacy_createStore } from 'redux'
import { type AppState, initialState } from '#app/redux/state/app_state.ts'

interface AppAction {
  readonly type: string
  readonly payload: never
}

/** By the types of their actions; each comes with the first module that can dispatch its action. */
const reducers = new Map<string, (state: AppState, payload: never) => AppState>()

export const store = legacy_createStore(
  (state: AppState = initialState, { type, payload }: AppAction) =>
    reducers.get(type)?.(state, payload) ?? state,
)

/** Makes an action: the call that dispatches it. */
export function makeAction<Payload = void>(
  type: string,
  reduce: (state: AppState, payload: Payload) => AppState,
): (payload: Payload) => void {
  reducers.set(type, reduce)
  return (payload) => {
    store.dispatch({ type, payload: payload as never })
  }
}

/** Gives a view what `connect` picks from the state, and renders it anew when that has changed. */
export function useStoreConnection<Local>(connect: (state: AppState) => Local): Local {
  return useSyncExternalStore(store.subscribe, () => connect(store.getState()))
}
