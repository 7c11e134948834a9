/** The app's own actions: each replaces one value of the state. */

import type { AppState } from '#app/redux/state/app_state.ts'
import { makeAction } from '#app/redux/store.ts'

/**
 * The field decides the payload's type: with `linkConnected` the action takes a boolean. `name`
 * becomes part of the reducer's key, so of two actions with the same name the later reducer would
 * serve both.
 */
const replace = <Field extends keyof AppState>(name: string, field: Field) =>
  makeAction(`AppActions-${name}`, (state, value: AppState[Field]) => ({
    ...state,
    [field]: value,
  }))

export const updateLinkState = replace('updateLinkState', 'linkConnected')
export const updateAfflatusBgState = replace('updateAfflatusBgState', 'afflatusBgShow')
export const updateMinePageSelectedIndex = replace(
  'updateMinePageSelectedIndex',
  'mineTabSelectedIndex',
)
export const updateSelectedMvName = replace('updateSelectedMvName', 'selectedMvName')
