/*
 * Checks both directions in which the host calls the app: reports that become streams for
 * subscribers, and questions that the running app answers. The test plays the host on one end of a
 * link pair and calls the app's services through clients made from the same protocol descriptors.
 */
import { expect, test, vi } from 'vitest'
import { initVelaService } from '#app/grpcx_init/vela_service_manager.ts'
import {
  DownloadResourceService,
  PlayStateService,
} from '#app/grpcx_init/vela_services/host_reports.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { appService } from '#platform/rpc.ts'
import { ResourceCallbackChannel } from '#proto/gen/download_pb.js'
import { NTFChannel } from '#proto/gen/notification_pb.js'
import { PreviewCallbackChannel } from '#proto/gen/preview_pb.js'
import { logFailuresWith } from '#toolkit/unawaited.ts'

const [app, host] = linkPair()
// Importing host_reports.ts has already registered the report services; connecting here lets the
// host's end of the pair reach them.
connectHost(app)

test('a report reaches all its listeners in order, even if one unsubscribes', async () => {
  const preview = appService(PreviewCallbackChannel, host)
  const heard: string[] = []
  // Nobody listens yet, and the streams replay nothing, so 0.5 must be absent from the results.
  await preview.onPlayTimeUpdate({ time: 0.5 })
  // Unsubscribes from within its own callback. The second listener must still get the report being
  // delivered: time 1 reaches both, time 2 just the second.
  const first = PlayStateService.onPlayTimeUpdate.subscribe(({ time }) => {
    heard.push(`first ${time}`)
    first.unsubscribe()
  })
  PlayStateService.onPlayTimeUpdate.subscribe(({ time }) => heard.push(`second ${time}`))
  DownloadResourceService.onResourceStatusChanged.subscribe(({ status }) =>
    heard.push(`${status?.error}`),
  )

  // The handler returns nothing, which reaches the host as null.
  expect(await preview.onPlayTimeUpdate({ time: 1 })).toBeNull()
  await preview.onPlayTimeUpdate({ time: 2 })
  await appService(ResourceCallbackChannel, host).onResourceStatusChanged({
    status: { error: 'no network' },
  })
  expect(heard).toEqual(['first 1', 'second 1', 'second 2', 'no network'])
})

test('the host opens pages of the app and asks who is logged in', async () => {
  const failures = vi.fn()
  logFailuresWith(failures)
  let userId: string | undefined
  const opened: string[] = []
  initVelaService({
    openUrl(url) {
      // Thrown synchronously, as a page lookup might do. The service calls openUrl inside an async
      // function, so this becomes a rejection and does not break the reply.
      if (url === '') throw new Error('page not found')
      opened.push(url)
      // Stays pending like a page that is still open; the reply to the host must not wait for it.
      return new Promise(() => {})
    },
    currentUserId: () => userId,
  })
  const notifications = appService(NTFChannel, host)

  const info = { url: 'plumo://dock/home' }
  expect(await notifications.notificationQRouter({ info })).toMatchObject({ enable: true })
  // Without an info the opening fails, yet the host gets the same answer. The failure goes to the
  // failure log, which is why exactly one is expected there.
  expect(await notifications.notificationQRouter()).toMatchObject({ enable: true })
  expect(opened).toEqual([info.url])
  expect(failures).toHaveBeenCalledOnce()

  // The user is asked for anew at each call: null before the login, the id as soon as it is set.
  expect(await notifications.getUserInfo()).toBeNull()
  userId = '12345'
  expect((await notifications.getUserInfo())?.info).toEqual({ userId })
})
