import { LatestRequest } from '#toolkit/latest_request.ts'

const touches = new LatestRequest()

/**
 * Called for every action at the playhead, by the user or the app. The returned function tells
 * whether that was the last one: only then may pending work move the playhead again.
 */
export const touchPlayhead = (): (() => boolean) => touches.begin()
