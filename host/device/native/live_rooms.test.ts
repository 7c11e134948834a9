/*
 * Follows one viewer through a live room of the sample server: refused without a login, then
 * entering, commenting, losing the network and seeing the room close. The phone's side goes
 * through `ToviLive`, the teacher's side straight to the server, and what the listener hears piles
 * up in `heard` for the whole test. A second test plays a recording.
 */
import { expect, test } from 'vitest'
import { networkSwitchChannel } from '#host/device/connectivity.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { addService } from '#packages/plumo_grpcx/index.ts'
import { type LiveEvent, ToviLive } from '#packages/tovi_live/index.ts'
import { hostService } from '#platform/host_service.ts'
import { NTFChannel } from '#proto/gen/notification_pb.js'
import { idOf } from '#sample_server/ids.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { origin, deviceSettings } = await startServer()
startDevice(deviceSettings)

/** Its teacher's room is always open. */
const lesson = 3001
const teacher = String(idOf(3101))
/**
 * Does not pass through the phone, so the teacher can still speak while the phone's connection is
 * "none".
 */
const act = (action: string, content = '') =>
  fetch(`${origin}/live/${lesson}`, { method: 'POST', body: JSON.stringify({ action, content }) })

/**
 * Unset at first: `getUserInfo` then gives nothing, and the first `startPlay` must fail.
 */
let userId: string | undefined
addService(NTFChannel, {
  notificationQRouter() {},
  getUserInfo: () => (userId ? { info: { userId } } : undefined),
})

const heard: LiveEvent[] = []
/**
 * Shortens each event to its first signal: "nickname: content" for a comment, otherwise the type
 * of the signal.
 */
const news = () =>
  heard.map(({ signalType, signals: [signal] }) =>
    signal && 'content' in signal ? `${signal.userInfo?.nickname}: ${signal.content}` : signalType,
  )

test('a viewer hears everybody, also what was said while the phone had no network', async () => {
  const room = ToviLive.instance.getAudienceRoom(teacher)
  ToviLive.instance.addEventListener((event) => heard.push(event))
  await expect(room.startPlay()).rejects.toMatchObject({ code: '401' })
  userId = String(idOf(2100000001))
  const begun = await room.startPlay()
  expect(begun.videoRes).toMatch(/^http:.+\.mp4\?.+#live=\d+$/)

  await room.comment('你好')
  await expect.poll(news).toEqual(['林晓晴: 你好'])
  expect(heard[0]?.signals).toMatchObject([{ userInfo: { userId } }])

  const network = hostService(networkSwitchChannel)
  await network.setConnection('none')
  await expect(room.comment('听得到吗')).rejects.toMatchObject({ code: '-1' })
  // Said while the phone is offline; it must arrive once the network is back.
  await act('say', '大家好')
  await network.setConnection('wifi')
  await expect.poll(news).toEqual(['林晓晴: 你好', '沈知遥: 大家好'])

  // A phone that enters again, as after a change of the network, gets no comment twice.
  await room.startPlay()
  await act('close')
  // Skips the two comments known so far. One that came twice would stand in front of "LIVE_CLOSED"
  // and fail the test.
  await expect.poll(() => news().slice(2)).toEqual(['LIVE_CLOSED'])
  await expect(room.startPlay()).rejects.toMatchObject({ code: '129004' })
})

test('what was recorded of a lesson can be played', async () => {
  const { adaptiveManifest } = await ToviLive.instance.getPlaybackInfo(`${idOf(3007)}:1`)
  // The manifest is JSON inside a string, so it is parsed once more here.
  const [{ representation }] = JSON.parse(adaptiveManifest ?? '').adaptationSet
  expect((await fetch(representation[0].url, { method: 'HEAD' })).status).toBe(200)
  await expect(ToviLive.instance.getPlaybackInfo(`${idOf(3007)}:9`)).rejects.toMatchObject({
    code: '129004',
  })
})
