/*
 * Plays the host's side of a linked pair and compares what the logging functions send with the
 * exact JSON text expected. The two tests share the module's one channel, which the first record
 * creates, so their order matters.
 */
import { expect, test, vi } from 'vitest'
import {
  addTaskEvent,
  quickAddCustomStatEvent,
  quickAddExceptionEvent,
  setCurrentPage,
} from '#packages/halcyon/index.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { logSdkChannel } from '#platform/log_sdk.ts'
import { MethodChannel } from '#platform/method_channel.ts'

const commonParams = { sdkName: 'tovi_creator' }

test('the SDK gets whole records in the order of the calls, after a greeting', async () => {
  const [app, host] = linkPair()
  connectHost(app)
  const records: unknown[] = []
  new MethodChannel(logSdkChannel, host).setMethodCallHandler((call) => {
    records.push([call.method, call.arguments])
  })

  addTaskEvent({ params: '{"rank":1}', action: 'SAVE', operationType: 'CLICK', commonParams })
  setCurrentPage({
    commonParams: { ...commonParams, realtime: true },
    identity: 'HOME-1',
    name: 'HOME',
    page: 'HOME',
    params: 'null',
  })
  quickAddCustomStatEvent('vela_perf', 'launch', { ms: 320 })
  quickAddExceptionEvent('it broke')

  // The functions return nothing to wait for, hence the polling. Five is the greeting plus four
  // records.
  await expect.poll(() => records).toHaveLength(5)
  // The texts also fix the order of the keys. Each record is spread over a blank one, whose keys
  // keep their places, and a key that the blank lacks comes last, as `page` does in
  // `setCurrentPage`.
  expect(records).toEqual([
    ['_connectReady', null],
    [
      'addTaskEvent',
      '{"commonParams":{"sdkName":"tovi_creator","subBiz":null,"needEncrypt":null,"realtime":null},' +
        '"action":"SAVE","params":"{\\"rank\\":1}","type":null,"status":null,' +
        '"operationType":"CLICK","operationDirection":null,"sessionId":null,"details":null}',
    ],
    [
      'setCurrentPage',
      '{"commonParams":{"sdkName":"tovi_creator","subBiz":null,"needEncrypt":null,"realtime":true},' +
        '"eventId":null,"name":"HOME","identity":"HOME-1","params":"null","details":null,' +
        '"actionType":null,"status":null,"pageType":null,"createDuration":null,"page":"HOME"}',
    ],
    [
      'addCustomStatEvent',
      '{"commonParams":{"sdkName":"vela_perf","subBiz":"","needEncrypt":null,"realtime":null},' +
        '"key":"launch","value":"{\\"ms\\":320}"}',
    ],
    [
      'addExceptionEvent',
      '{"commonParams":{"sdkName":"bq_perf_exception","subBiz":null,"needEncrypt":null,' +
        '"realtime":null},"message":"it broke","type":"VELA_EXCEPTION"}',
    ],
  ])
})

test('without the SDK a record is lost and reports no failure of its own', async () => {
  const [app] = linkPair()
  const send = vi.spyOn(app, 'send')
  connectHost(app)
  const uncaught = vi.fn()
  process.once('unhandledRejection', uncaught)
  quickAddExceptionEvent('it broke')
  // Node reports an unhandled rejection only after the pending promise callbacks have run, so the
  // check needs a real pause.
  await new Promise((resolve) => setTimeout(resolve, 10))
  process.off('unhandledRejection', uncaught)
  expect(uncaught).not.toHaveBeenCalled()
  // The channel made in the first test is used again, so no greeting is sent beside the record.
  expect(send).toHaveBeenCalledOnce()
})
