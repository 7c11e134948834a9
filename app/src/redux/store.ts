/** The app-wide store. An action that reads, asks or waits is a plain function that dispatches. */

import { useRef, useSyncExternalStore } from 'react'
import { legacy_createStore } from 'redux'
import { type AppState, initialState } from '#app/redux/state/app_state.ts'

interface AppAction {
  readonly type: string
  readonly payload: never
}

/** By the types of their actions; each comes with the first module that can dispatch its action. */
const reducers = new Map<string, (state: AppState, payload: never) => AppState>()

export const store = legacy_createStore(
  (state: AppState = initialState as AppState, { type, payload }: AppAction) =>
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

/** Gives a feature's part of the state its first value; called by the module that defines it. */
export const addState = makeAction('AppState-add', (state, part: Partial<AppState>) => ({
  ...state,
  ...part,
}))

/**
 * Gives a view what `pick` takes from the state, and renders it anew when that has changed. Several
 * values come in an object or array that `pick` makes; they are compared one by one.
 */
export function useStoreConnection<Picked>(pick: (state: AppState) => Picked): Picked {
  const shown = useRef<Picked>(undefined)
  return useSyncExternalStore(store.subscribe, () => {
    const state = store.getState()
    const picked = pick(state)
    // What comes out of the state itself is the same each time, and changes by being replaced.
    const isMadeByPick = picked !== shown.current && picked !== pick(state)
    if (!isMadeByPick || !haveSameFields(picked, shown.current)) shown.current = picked
    return shown.current as Picked
  })
}

function haveSameFields(one: unknown, other: unknown): boolean {
  const fields = Object.entries(one ?? {})
  const others = new Map(Object.entries(other ?? {}))
  return (
    fields.length === others.size &&
    fields.every(([name, value]) => others.has(name) && Object.is(others.get(name), value))
  )
}
