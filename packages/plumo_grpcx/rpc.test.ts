/*
 * Runs both halves of the typed calls over a linked pair of host links, with the test playing the
 * host on the far end. Two app services are registered once, when the module loads, and stay for
 * every test, while each test starts with a new pair of links. Calls of the app leave on
 * Vela2Native, and calls of the host arrive on Native2Vela. Failures show up in a silenced
 * console.log or in the stubbed reportError.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { addService, createRpcClient } from '#packages/plumo_grpcx/index.ts'
import { connectHost, type HostLink, linkPair } from '#platform/host_link.ts'
import { appService, rpcService, serveAppCalls } from '#platform/rpc.ts'
import {
  decodeMethodCall,
  encodeError,
  encodeMethodCall,
  encodeSuccess,
} from '#platform/standard_codec.ts'
import { ResourceDownloadChannel } from '#proto/gen/download_pb.js'
import { ImageChannel } from '#proto/gen/media_pb.js'
import { NTFChannel } from '#proto/gen/notification_pb.js'
import { PreviewCallbackChannel } from '#proto/gen/preview_pb.js'

const played: number[] = []
const print = vi.spyOn(console, 'log').mockImplementation(() => {})
const report = vi.fn()
vi.stubGlobal('reportError', report)
let host: HostLink

addService(NTFChannel, {
  notificationQRouter: async ({ info }) => ({ enable: info.url === 'plumo://dock/home' }),
  // Returning nothing is allowed and reaches the host as an empty reply, which the tests read as
  // null.
  getUserInfo: () => undefined,
})
addService(PreviewCallbackChannel, {
  onPlayTimeUpdate({ time }) {
    played.push(time)
  },
  onPlayStatusChanged() {
    throw new Error('a listener broke')
  },
  onExportFinished() {},
})

// The app sets its handler just once, with the first addService, so that handler has to go on
// answering after a new link is connected here.
beforeEach(() => {
  const [app, other] = linkPair()
  connectHost(app)
  host = other
  played.length = 0
  vi.clearAllMocks()
})

test('a call leaves under its service and method, with its message in binary form', async () => {
  const calls: unknown[] = []
  host.setHandler('Vela2Native', async (message) => {
    calls.push(message && decodeMethodCall(message))
    // Zero bytes are still a message, one whose fields all have their defaults: hence the reply
    // with exists false and an empty path.
    return encodeSuccess(new Uint8Array())
  })
  const request = { fileInfo: { hash: 'ab' } }
  const reply = createRpcClient(ResourceDownloadChannel).getResPath(request)
  // Changed after the call but before its reply is awaited. The bytes expected below still end in
  // 97 and 98, the letters of 'ab', so the request must be encoded during the call itself.
  request.fileInfo.hash = 'changed too late'

  expect(await reply).toMatchObject({ exists: false, path: '' })
  expect(calls).toEqual([
    {
      method: 'download.ResourceDownloadChannel/getResPath',
      arguments: new Uint8Array([10, 4, 10, 2, 97, 98]),
    },
  ])
})

test('the host answers the services it has, and fails the other calls', async () => {
  serveAppCalls(host, [
    rpcService(ImageChannel, {
      getImageSize: ({ path }) => {
        if (path !== '/documents/cat.jpg') throw new Error('no such photo')
        return { width: 4, height: 3 }
      },
    }),
  ])
  const images = createRpcClient(ImageChannel)
  expect(await images.getImageSize({ path: '/documents/cat.jpg' })).toMatchObject({ width: 4 })
  await expect(images.getImageSize()).rejects.toThrow('no such photo')
  await expect(images.clipImage()).rejects.toThrow('Unknown method: clipImage')
  // Only ImageChannel is served here, so this fails for want of a service, not of a method.
  await expect(createRpcClient(ResourceDownloadChannel).resDownload()).rejects.toThrow('nobody')
})

test('a reply without a message is a failure', async () => {
  // A success that carries null is not a Uint8Array, so the client throws instead of returning a
  // message with default values.
  host.setHandler('Vela2Native', async () => encodeSuccess(null))
  await expect(createRpcClient(ImageChannel).clipImage()).rejects.toThrow('holds no message')
})

test('the host calls the services of the app', async () => {
  const notifications = appService(NTFChannel, host)
  const info = { url: 'plumo://dock/home' }
  expect(await notifications.notificationQRouter({ info })).toMatchObject({ enable: true })
  expect(await notifications.getUserInfo()).toBeNull()
  expect(await appService(PreviewCallbackChannel, host).onPlayTimeUpdate({ time: 1.5 })).toBeNull()
  expect(played).toEqual([1.5])
})

/**
 * The server opens an envelope before it reads the method call, so a call of the host is wrapped
 * as if it were a successful reply.
 */
const call = (method: string) => encodeSuccess(encodeMethodCall(method, new Uint8Array()))

// Each row gives the message, what is printed and what is reported. Messages that cannot be read
// are printed, errors from a service that was found are reported, and no data or an unknown
// service passes silently.
test.each([
  ['no data', null, [], []],
  ['a service that nobody added', call('mv.Nobody/play'), [], []],
  ['a name without a method', call('ntf.NTFChannel'), ['Native2Vela: exception'], []],
  ['a name of three parts', call('ntf.NTFChannel/a/b'), ['Native2Vela: exception'], []],
  ['broken bytes', new Uint8Array([0, 8, 9]), ['Native2Vela: exception'], []],
  ['an error', encodeError('busy', 'too busy'), ['Native2Vela: too busy error'], []],
  ['an unknown method', call('ntf.NTFChannel/play'), [], ['Unknown method: play']],
  [
    'a method that fails',
    call('mv.PreviewCallbackChannel/onPlayStatusChanged'),
    [],
    ['a listener broke'],
  ],
])('%s gets an empty reply', async (_, message, printed, reported) => {
  expect(await host.send('Native2Vela', message)).toBeNull()
  expect(print.mock.calls.flat()).toEqual(printed)
  expect(report.mock.calls.map(([error]) => error.message)).toEqual(reported)
})

test('the first service of a name stays', async () => {
  addService(NTFChannel, { notificationQRouter: () => ({}), getUserInfo: () => ({}) })
  expect(print.mock.calls).toEqual([['service exist']])
  // The second registration would have answered with an empty message; null shows that the first
  // methods are still in place.
  expect(await appService(NTFChannel, host).getUserInfo()).toBeNull()
})
