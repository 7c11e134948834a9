import { LatestRequest } from '#toolkit/latest_request.ts'

const touches = new LatestRequest()

/**
 * Called with whatever the user does at the playhead, and with whatever moves it. What moves it again
 * once it is done asks the result first, which tells whether the user has left it alone since.
 */
export const touchPlayhead = (): (() => boolean) => touches.begin()
