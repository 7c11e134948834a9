/** Actions that replace a value of the live lesson that is open. */

import type { LiveDetailModel } from '#app/model/live_detail_model.ts'
import { type CollegeLiveState, collegeLiveState } from '#app/redux/state/college_live_state.ts'
import { makeAction } from '#app/redux/store.ts'
import type { Answer } from '#app/service/network/server_call.ts'

/**
 * Merges what `changes` returns into the lesson's state, so an action names just the fields that
 * it sets and the others keep their values.
 */
const liveAction = <Payload = void>(
  name: string,
  changes: (payload: Payload) => Partial<CollegeLiveState>,
) =>
  makeAction<Payload>(`CollegeLiveActions-${name}`, (state, payload) => ({
    ...state,
    collegeLiveState: { ...state.collegeLiveState, ...changes(payload) },
  }))

const replace = <Field extends keyof CollegeLiveState>(name: string, field: Field) =>
  liveAction(name, (value: CollegeLiveState[Field]) => ({ [field]: value }))

/**
 * The initial state has a value for each field, so merging it leaves nothing of the last lesson.
 */
export const reset = liveAction('reset', () => collegeLiveState)
export const updateLoadingRoomState = replace('updateLoadingRoomState', 'loadingRoomState')
export const updateLiveRoomInfo = replace('updateLiveRoomInfo', 'liveRoomInfo')
export const updateLiveError = replace('updateLiveError', 'liveError')

/**
 * An earlier detail stays in the state while the new request runs.
 */
export const requestLiveDetail = liveAction('requestLiveDetail', () => ({
  loadingState: 'loading',
}))

/**
 * Sets both outcomes at once: data clears an earlier failure, and an answer without data drops the
 * earlier detail.
 */
export const requestLiveDetailFinish = liveAction(
  'requestLiveDetailFinish',
  ({ data, failure }: Answer<LiveDetailModel>) => ({
    loadingState: data ? 'success' : 'failed',
    liveDetail: data ?? null,
    detailFailure: failure ?? null,
  }),
)
