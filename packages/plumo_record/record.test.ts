import { beforeEach, expect, test } from 'vitest'
import { PlumoRecord, type RecordResponse } from '#packages/plumo_record/index.ts'
import { connectHost, type HostLink, linkPair } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { recorderChannel } from '#platform/voice_recorder.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

let host: HostLink
let recorder: PlumoRecord
let responses: RecordResponse[]

beforeEach(() => {
  const [app, other] = linkPair()
  connectHost(app)
  host = other
  recorder = new PlumoRecord()
  responses = []
  recorder.response.subscribe((response) => responses.push(response))
})

const settled = () => new Promise((resolve) => setTimeout(resolve))

test('a recording ends with a file or with an error', async () => {
  const channel = new MethodChannel(recorderChannel, host)
  const outcomes = [
    { result: 'success', voicePath: '/temporary/voice.m4a', audioTimeLength: '3.5' },
    { result: 'success', audioTimeLength: '3.5' },
    { result: 'the phone is full', failure: String(MediaFailure.NO_ROOM) },
  ]
  const methods: string[] = []
  channel.setMethodCallHandler(async ({ method, arguments: values }) => {
    const { id } = values as { id: string }
    methods.push(method)
    if (method !== 'stop') return
    await channel.invokeMethod('onStop', { ...outcomes.shift(), id })
    await channel.invokeMethod('onStop', { result: 'success', voicePath: '/other', id: 'nobody' })
  })
  for (let recording = 0; recording < 3; recording++) {
    recorder.start()
    recorder.stop()
    recorder.stop()
    await settled()
  }
  expect(responses).toEqual([
    { msg: 'onStop', path: '/temporary/voice.m4a', audioTimeLength: 3.5 },
    { msg: 'onError', failure: MediaFailure.UNKNOWN },
    { msg: 'onError', failure: MediaFailure.NO_ROOM },
  ])
  recorder.dispose()
  await settled()
  expect(methods).toEqual([...Array(3).fill(['start', 'stop']).flat(), 'stopPlay'])
  expect(responses).toHaveLength(3)
})

test('a start that fails counts as a recording that failed', async () => {
  recorder.start()
  await settled()
  expect(responses).toEqual([{ msg: 'onError', failure: MediaFailure.UNKNOWN }])
})
