/**
 * The app-wide store. Actions that read, request or wait are plain functions that dispatch others.
 */

import { useRef, useSyncExternalStore } from 'react'
import { legacy_createStore } from 'redux'
import { type AppState, initialState } from '#app/redux/state/app_state.ts'

interface AppAction {
  readonly type: string
  readonly payload: never
}

/** The reducers by action type. Each is added with the module that defines the action. */
const reducers = new Map<string, (state: AppState, payload: never) => AppState>()

export const store = legacy_createStore(
  (state: AppState = initialState as AppState, { type, payload }: AppAction) =>
    reducers.get(type)?.(state, payload) ?? state,
)

/** Defines an action, and returns the function that dispatches it. */
export function makeAction<Payload = void>(
  type: string,
  reduce: (state: AppState, payload: Payload) => AppState,
): (payload: Payload) => void {
  reducers.set(type, reduce)
  return (payload) => {
    store.dispatch({ type, payload: payload as never })
  }
}

/** Sets the initial state of a feature. Called by the module that defines it. */
export const addState = makeAction('AppState-add', (state, part: Partial<AppState>) => ({
  ...state,
  ...part,
}))

/**
 * Subscribes a view to the values that `pick` takes from the state. If `pick` makes an object or
 * array of several values, these are compared one by one.
 */
export function useStoreConnection<Picked>(pick: (state: AppState) => Picked): Picked {
  const shown = useRef<Picked>(undefined)
  return useSyncExternalStore(store.subscribe, () => {
    const state = store.getState()
    const picked = pick(state)
    // A value of the state itself is the same object in both calls; one made by `pick` is not.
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
