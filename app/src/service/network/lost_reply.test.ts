/*
 * Checks that an unrepeatable call is sent once when a 504 comes back, and that the failure tells
 * whether the server may have acted.
 */
import { beforeAll, expect, test } from 'vitest'
import * as HttpService from '#app/service/network/http_service.ts'
import { initNetWork } from '#app/start_network.ts'
import { json, startNetwork } from '#packages/plumo_network/testing/network.ts'

const { calls, answerWith } = await startNetwork()
beforeAll(initNetWork)

// The status is the same in both cases; the body decides. A `result` field shows that the server
// itself has answered, so no reply is lost.
test.each([
  ['a gateway, though the server may have done it', { message: 'upstream timed out' }, true],
  ['the server, which has refused it', { result: 503 }, false],
])('an order is sent once if a 504 comes from %s', async (_, reply, isReplyLost) => {
  answerWith(json(reply, 504))
  expect(await HttpService.submitFeedback('…')).toMatchObject({ failure: { isReplyLost } })
  expect(calls).toHaveLength(1)
})
