/*
 * Runs the live lesson flow against a sample server that is started for these tests, with the real
 * store, controller and HTTP service. A test changes the lesson on the server through `act`,
 * disturbs single requests through `setSwitch`, and then polls the store, the playlist or the
 * comments until the flow has caught up. Server, login and store are shared by the tests, so a
 * test that opens a lesson closes it again where later ones need it closed. Spies and changed
 * settings are restored in `onTestFinished`, which vitest runs after `afterEach`, and so after the
 * flow has stopped.
 */
import { get } from 'node:http'
import { afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { LinkStateEvent } from '#app/events/link_state_event.ts'
import { initVelaService } from '#app/grpcx_init/vela_service_manager.ts'
import { LiveController } from '#app/pages/live/live_controller.ts'
import { LiveRoomFlow } from '#app/pages/live/live_room_flow.ts'
import { updateLinkState } from '#app/redux/actions.ts'
import {
  collegeLiveState,
  isEnterLiveRoom,
  LiveStatus,
  liveStatusOf,
  liveVideosOf,
} from '#app/redux/state/college_live_state.ts'
import { store } from '#app/redux/store.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { serverFault } from '#app/service/network/server_call.ts'
import { serverConfig } from '#app/service/network/server_config.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { liveLessons } from '#sample_server/content/live_lessons.ts'
import { idOf } from '#sample_server/ids.ts'
import { startServer } from '#sample_server/testing/start_server.ts'
import type { ServerId } from '#toolkit/json_reader.ts'

const { origin, deviceSettings, phone, setSwitch } = await startServer()
startDevice(deviceSettings)

const account = AccountManager.instance
const detailPath = '/rest/vista/studio/academy/live/detail'
const alwaysOn = 3001
const announced = 3003
const upcoming = 3004
const recorded = 3007

const state = () => store.getState().collegeLiveState
const isInRoom = () => isEnterLiveRoom(state())
const teacherOf = (lesson: number) => liveLessons.find(({ id }) => id === lesson)?.teacher.id
/** Another lesson in the room of the recorded one. */
const otherLessonOfTeacher = () =>
  liveLessons.find(({ id, teacher }) => id !== recorded && teacher.id === teacherOf(recorded))
    ?.id ?? 0
const titleShown = () => state().liveDetail?.lessonIntro?.className
const act = (lesson: number, action: string, content = '') =>
  fetch(`${origin}/live/${lesson}`, { method: 'POST', body: JSON.stringify({ action, content }) })

// The login has to be there before a flow starts, since `enterRoom` gives up without a user id.
// The link state matters too: without it `mayTryAgain` refuses to enter again and `skipPart` skips
// nothing. The interval is in seconds, so 0.05 makes the flow look at the lesson every 50 ms.
beforeAll(async () => {
  initNetWork()
  initVelaService({
    openUrl: async () => {},
    currentUserId: () => account.userId ?? undefined,
  })
  updateLinkState(true)
  serverConfig.pollLiveDetailInterval = 0.05
  account.user = await account.login({
    account: '13800000001',
    password: 'plumo-1',
    isAuthCode: false,
  })
})

/**
 * Holds the flow that `afterEach` has to stop. A test that goes back to an earlier flow must
 * assign it here again.
 */
let flow: LiveRoomFlow
function watch(lessonId: number) {
  flow = new LiveRoomFlow(BigInt(lessonId))
  flow.start()
  return flow
}
// Stopping must bring the store back to its initial state, whatever the test did. If the flow has
// been stopped already, `stop` returns at once and the state must be the initial one by then.
afterEach(() => {
  flow.stop()
  expect(state()).toEqual(collegeLiveState)
})

test('a viewer sees the lesson begin, end and begin again, despite lost connections', async () => {
  watch(announced)
  await expect.poll(() => liveStatusOf(state())).toBe(LiveStatus.announced)
  // Both dropped requests belong to polls, as the detail was loaded before. Once the list of
  // switches is empty they have been used up, and `loadingState` must still be `success`, because
  // `followLesson` ignores failures.
  await setSwitch({ path: detailPath, times: 2, drop: true })
  await expect.poll(() => fetch(`${origin}/_switches`).then((reply) => reply.json())).toEqual([])
  expect(state().loadingState).toBe('success')

  // When the first entry fails with a link error, the flow is not stuck: a later poll finds that
  // `mayTryAgain` holds and calls `enterRoom` again.
  await setSwitch({ path: '/rooms/enter', times: 1, drop: true })
  await act(announced, 'open')
  await expect.poll(isInRoom).toBe(true)
  expect(flow.playlist.currentVideo.value).toBe(liveVideosOf(state())[0])
  await act(announced, 'say', '大家好')
  await expect
    .poll(() => flow.comments.messages.value)
    .toMatchObject([{ content: '大家好', isTeacher: true, isMe: false }])

  // After the end the notice is `unavailable`, which `mayTryAgain` excludes. The way back leads
  // through `hasEnded`: polls keep asking for the detail, and `comeBack` enters as soon as it says
  // live.
  await act(announced, 'close')
  await expect.poll(() => state().liveError?.type).toBe('unavailable')
  expect(liveStatusOf(state())).toBe(LiveStatus.over)
  await act(announced, 'open')
  await expect.poll(isInRoom).toBe(true)
})

test('a teacher who was cut off while the viewer entered is seen again', async () => {
  await act(recorded, 'open')
  // The delay leaves 300 ms in which the teacher can close the lesson while the entry is pending.
  // Polls don't help here, as there is no error yet to recover from, so the notice must come from
  // the failed entry or from a signal of the room.
  await setSwitch({ path: '/rooms/enter', times: 1, delay: 300 })
  watch(recorded)
  await expect.poll(() => state().loadingRoomState).toBe('loading')
  await act(recorded, 'close')
  await expect.poll(() => state().liveError?.type).toBe('unavailable')

  // The notice stays while the server already calls the lesson live, but has no room yet.
  const seen = new Set<string>()
  // Collects the states from here on, so the `loading` of the first entry doesn't count.
  // `comeBack` asks for the room without touching the store, and after the refused entry the next
  // poll tries again. Going through `enterRoom` instead would show `loading` and take the notice
  // away.
  onTestFinished(store.subscribe(() => seen.add(state().loadingRoomState)))
  await setSwitch({ path: '/rooms/enter', times: 1, refuse: true })
  await act(recorded, 'open')
  await expect.poll(isInRoom).toBe(true)
  expect(seen).not.toContain('loading')
  await act(recorded, 'close')
})

test('other lessons of the teacher neither begin a recording nor end one', async () => {
  const other = otherLessonOfTeacher()
  const heard: string[] = []
  const listen = () =>
    LiveController.instance.addEventListener((event) => heard.push(event.signalType))
  const requests = vi.spyOn(HttpService, 'requestLiveDetailInfo')
  onTestFinished(() => requests.mockRestore())
  /** Resolves when the page has heard of the other lesson, and knows the status of its own. */
  const teachOther = async (action: string, signal: string) => {
    // Emptied in place, because the listener pushes into this very array. A signal left from an
    // earlier call would otherwise end the poll below too soon.
    heard.length = 0
    await act(other, action)
    await expect.poll(() => heard).toContain(signal)
    // The spy's results are the promises of the detail requests made so far. Once they are
    // settled, the timer lets the code that awaits them in `followLesson` finish, so the checks
    // after this call see its effect, or that there is none.
    await Promise.all(requests.mock.results.map(({ value }) => value))
    await new Promise((resolve) => setTimeout(resolve))
  }

  await act(recorded, 'open')
  watch(recorded)
  await expect.poll(isInRoom).toBe(true)
  listen()
  await teachOther('open', 'NEW_LIVE_OPEN')
  // The other lesson has taken over the room, so this one is over for the viewer. `endLesson`
  // stores a room without a playback list, and the signals that follow must not load the recording
  // unasked.
  expect(state()).toMatchObject({ liveError: { type: 'unavailable' }, loadingRoomState: 'failed' })
  await teachOther('close', 'LIVE_CLOSED')
  await teachOther('open', 'NEW_LIVE_OPEN')
  expect(liveVideosOf(state())).toEqual([])

  // Asked for by the user, the recording does load. From then on `LIVE_CLOSED` is ignored because
  // the status isn't live, and `followLesson` returns early for a lesson that was over and still
  // isn't live, so all three parts stay.
  flow.reloadLiveRoom()
  await expect.poll(() => liveVideosOf(state())).toHaveLength(3)
  await teachOther('close', 'LIVE_CLOSED')
  await teachOther('open', 'NEW_LIVE_OPEN')
  expect(liveVideosOf(state())).toHaveLength(3)
  await act(other, 'close')
})

test('a lesson that begins again shows no comments of the one between', async () => {
  const other = otherLessonOfTeacher()
  await act(recorded, 'open')
  const { comments } = watch(recorded)
  await expect.poll(isInRoom).toBe(true)
  await act(recorded, 'say', '第一段')
  await expect.poll(() => comments.messages.value).toHaveLength(1)

  const heard: string[] = []
  LiveController.instance.addEventListener((event) => heard.push(event.signalType))
  await act(other, 'open')
  await act(other, 'say', '另一课')
  // Waits until the phone has really received the other lesson's comment. Without this the final
  // check could pass just because the comment was still on its way.
  await expect.poll(() => heard).toContain('COMMENT')
  await expect.poll(() => state().liveError?.type).toBe('unavailable')
  await act(recorded, 'open')
  // Said right after the opening, perhaps before the viewer is back in the room. It must appear in
  // either case, after the comment of the first part and without the one in between.
  await act(recorded, 'say', '第二段')
  await expect.poll(isInRoom).toBe(true)
  await expect
    .poll(() => comments.messages.value.map(({ content }) => content))
    .toEqual(['第一段', '第二段'])
  await act(recorded, 'close')
})

test('comments go on in a lesson that is announced again, though its detail lags behind', async () => {
  const { pollLiveDetailInterval } = serverConfig
  // With an hour between regular polls, only the signal itself can lead to new requests: one at
  // once and another after `detailLag`. It must be set before `watch`, since `start` reads the
  // interval for its first timer.
  serverConfig.pollLiveDetailInterval = 3600
  onTestFinished(() => void Object.assign(serverConfig, { pollLiveDetailInterval }))
  const { comments } = watch(alwaysOn)
  await expect.poll(isInRoom).toBe(true)
  await act(alwaysOn, 'open')
  await act(alwaysOn, 'say', '我们继续')
  await expect.poll(() => comments.messages.value).toMatchObject([{ content: '我们继续' }])
})

test('a user who has entered on another phone stays there until a tap asks for the room', async () => {
  watch(alwaysOn)
  await expect.poll(isInRoom).toBe(true)
  // The lesson is announced again, and its detail lags behind.
  const { liveDetail } = state()
  // `followLesson` takes such a detail for older than the signal: it sets `isOutdated`, stores
  // nothing and asks again at each poll. A visit that ends in this state is the hard case, as a
  // pending status could lead back into the room.
  const lessonLiveInfo = { ...liveDetail?.lessonLiveInfo, liveStatus: LiveStatus.announced }
  const details = vi
    .spyOn(HttpService, 'requestLiveDetailInfo')
    .mockResolvedValue({ data: { ...liveDetail, lessonLiveInfo } } as never)
  onTestFinished(() => details.mockRestore())
  await act(alwaysOn, 'open')
  await expect.poll(() => details).toHaveBeenCalled()

  // The spy still calls the real method. It is set after the first entry, so any call it counts
  // before the tap would be an unasked return.
  const entering = vi.spyOn(LiveController.instance, 'fetchLiveInfo')
  onTestFinished(() => entering.mockRestore())
  const visit = { authorId: teacherOf(alwaysOn), userId: account.userId }
  const { data } = await phone.call('/rooms/enter', visit)
  const headers = { host: 'live.plumo.example' }
  // `get` sends the host header given here, which the Fetch standard forbids callers to set. The
  // error listener is needed because destroying the request may emit an error, and Node throws one
  // that nobody listens to.
  const news = get(`${origin}/rooms/news/${data.ticket}`, { headers }).on('error', () => {})
  onTestFinished(() => void news.destroy())
  await expect.poll(() => state().liveError?.type).toBe('link')
  expect(liveStatusOf(state())).toBe(LiveStatus.live)

  // Neither a returning network nor about six polls in 300 ms may enter the room, since that would
  // end the visit on the other phone. `reloadLiveRoom` stands for the tap and clears `isElsewhere`
  // first.
  for (const connected of [false, true]) eventBus.fire(new LinkStateEvent(connected))
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(entering).not.toHaveBeenCalled()
  flow.reloadLiveRoom()
  await expect.poll(isInRoom).toBe(true)
})

test('a part that cannot be fetched is left out of a recording', async () => {
  await setSwitch({ path: '/recordings', times: 1, refuse: true })
  watch(recorded)
  // One refused part doesn't fail the whole recording: two of three remain. The flow gives up only
  // when the list is empty.
  await expect.poll(() => state().loadingRoomState).toBe('success')
  expect(liveVideosOf(state())).toHaveLength(2)
})

test.each([
  ['the detail', detailPath],
  ['the room', '/rooms/enter'],
])('a late event of the previous lesson does not reach the next one: %s', async (_, path) => {
  await setSwitch({ path, times: 1, delay: 400 })
  const left = watch(alwaysOn)
  // The room request must be under way before the flow stops. For the detail there is nothing to
  // wait for: `loading` appears only after its answer, when it could no longer be late.
  if (path !== detailPath) await expect.poll(() => state().loadingRoomState).toBe('loading')
  left.stop()
  watch(recorded)
  await expect.poll(() => state().loadingRoomState).toBe('success')
  const shown = state()
  // 500 ms outlast the delay of 400, so the late answer has arrived by now. `toBe` compares
  // identity, so even a store update with equal values in a new object would fail.
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(state()).toBe(shown)
  expect(titleShown()).toBe('探店视频现场拍摄')
})

test('a recording is counted once, plays all parts, and survives a lost connection', async () => {
  const views = async () => {
    const calls = (await (await fetch(`${origin}/_calls`)).json()) as { path: string }[]
    return calls.filter(({ path }) => path.endsWith('live/inc')).length
  }
  // The server keeps the calls of earlier tests, so only the difference counts.
  const before = await views()
  const { playlist } = watch(recorded)
  await expect.poll(() => state().loadingRoomState).toBe('success')
  const parts = liveVideosOf(state())
  expect(parts).toHaveLength(3)
  expect(playlist.currentVideo.value).toBe(parts[0])
  playlist.playNextPart()
  expect(playlist.currentVideo.value).toBe(parts[1])

  // A reload on reconnecting would begin again at the first part. `onLinkState` leaves a recording
  // alone, so the second one stays in the player.
  for (const connected of [false, true]) eventBus.fire(new LinkStateEvent(connected))
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(playlist.currentVideo.value).toBe(parts[1])
  playlist.playNextPart()
  playlist.playNextPart()
  expect(playlist.currentVideo.value).toBe(parts[2])
  await expect.poll(views).toBe(before + 1)
})

/** Makes the server name another teacher of a lesson, or none. */
function nameTeacher(teacherInstead: (teacher: ServerId | null) => ServerId | null) {
  // Taken before the spy replaces it, or the mock would call itself. `teacherInstead` runs when an
  // answer arrives, so a test can change the named teacher between two polls.
  const ask = HttpService.requestLiveDetailInfo
  const requests = vi.spyOn(HttpService, 'requestLiveDetailInfo').mockImplementation(async (id) => {
    const { data, failure } = await ask(id)
    if (!data?.lessonLiveInfo) return { failure: failure ?? serverFault }
    const { lessonLiveInfo } = data
    const authorId = teacherInstead(lessonLiveInfo.authorId)
    return { data: { ...data, lessonLiveInfo: { ...lessonLiveInfo, authorId } } }
  })
  onTestFinished(() => requests.mockRestore())
}

test('a lesson that is over can be watched without a teacher, one that is on cannot', async () => {
  nameTeacher(() => null)
  watch(recorded)
  await expect.poll(() => liveVideosOf(state())).toHaveLength(3)
  flow.stop()
  watch(alwaysOn)
  await expect.poll(() => state().detailFailure).toBe(serverFault)
})

test('a lesson begins in the room of its teacher, who may be named late and be replaced', async () => {
  const viewersOf = async (lesson: number) => {
    const lessons = await (await fetch(`${origin}/live/state`)).json()
    return lessons.find(({ id }: { id: number }) => id === lesson).viewers
  }
  const another = idOf(teacherOf(alwaysOn) ?? 0)
  // `null` names no teacher, an id names that one, and `undefined` leaves the server's own.
  let named: ServerId | null | undefined = null
  nameTeacher((teacher) => (named === undefined ? teacher : named))
  watch(upcoming)
  await expect.poll(() => liveStatusOf(state())).toBe(LiveStatus.announced)
  named = another
  await expect.poll(() => state().liveDetail?.lessonLiveInfo?.authorId).toBe(another)
  named = undefined
  await act(upcoming, 'open')
  await expect.poll(isInRoom).toBe(true)
  await act(upcoming, 'say', '大家好')
  await expect.poll(() => flow.comments.messages.value).toMatchObject([{ isTeacher: true }])

  await act(upcoming, 'close')
  await expect.poll(isInRoom).toBe(false)
  named = another
  await act(upcoming, 'open')
  // The flow must follow the teacher named last. `followLesson` passes the new id to the
  // controller before `comeBack` enters, so the viewer is counted in the other teacher's room and
  // no longer in this one.
  await expect.poll(() => viewersOf(alwaysOn)).toBe(1)
  await expect.poll(() => viewersOf(upcoming)).toBe(0)
  await act(upcoming, 'close')
})

test('a part that the server names twice plays once', () => {
  // The playlist finds its place with `indexOf`. With a repeated address, the part after the
  // second `one` would be `two` again, and the recording would never end.
  const playbackInfoList = ['one', 'two', 'one'].map((adaptiveManifest) => ({ adaptiveManifest }))
  const liveRoomInfo = { liveStatus: LiveStatus.over, playbackInfoList } as const
  expect(liveVideosOf({ ...collegeLiveState, liveRoomInfo })).toEqual(['one', 'two'])
})

test('a recording goes on after lost parts; if all are lost, the first can be tried again', async () => {
  const { playlist } = watch(recorded)
  await expect.poll(() => state().loadingRoomState).toBe('success')
  const parts = liveVideosOf(state())
  const afterSkip = () => {
    playlist.skipPart()
    return parts.indexOf(playlist.currentVideo.value ?? '')
  }
  // The second time at the first one is the last: its failure stays until the user tries again.
  expect(Array.from({ length: 5 }, afterSkip)).toEqual([1, 2, 0, 0, 1])
  // Playing on clears the lost parts and opens part 2. Its failure has nothing after it, so the
  // first part lost since then is part 2 itself, not part 0.
  playlist.playNextPart()
  expect(Array.from({ length: 2 }, afterSkip)).toEqual([2, 2])
  updateLinkState(false)
  onTestFinished(() => updateLinkState(true))
  flow.reloadLiveRoom()
  await expect.poll(() => playlist.currentVideo.value).toBe(parts[0])
  expect(afterSkip()).toBe(0)
})

test('a failed comment stays in its field; a quick second tap sends nothing', async () => {
  const { comments } = watch(alwaysOn)
  await expect.poll(isInRoom).toBe(true)
  comments.draft.value = '你好'
  await setSwitch({ path: '/rooms/comment', times: 1, drop: true })
  expect(await comments.send()).toBe('网络异常，信息发送失败')
  expect(comments.draft.value).toBe('你好')
  comments.draft.value = '好'.repeat(501)
  expect(await comments.send()).toBe('留言最多500字')
  expect(comments.draft.value).toHaveLength(501)
  comments.draft.value = '你好'

  await Promise.all([comments.send(), comments.send()])
  expect(comments.draft.value).toBe('')
  // Serves as an end mark: `toMatchObject` also compares the length of an array, so a second copy
  // of the viewer's comment would show up.
  await act(alwaysOn, 'say', '大家好')
  await expect
    .poll(() => comments.messages.value)
    .toMatchObject([
      { content: '你好', nickname: '林晓晴', isMe: true, isTeacher: false },
      { content: '大家好' },
    ])
})

test('a comment that the room reports counts as sent, though its reply was lost', async () => {
  const { comments } = watch(alwaysOn)
  await expect.poll(isInRoom).toBe(true)
  comments.draft.value = '你好'
  await setSwitch({ path: '/rooms/comment', times: 1, loseReply: true })
  const { instance } = LiveController
  // Bound before the spy is set, so the mock reaches the real method with its `this`. It holds
  // back the failure until the room has reported the comment, which fixes the order of the two.
  const comment = instance.comment.bind(instance)
  const slowFailure = vi.spyOn(instance, 'comment').mockImplementation(async (text) => {
    const failure = await comment(text)
    await expect.poll(() => comments.messages.value).toHaveLength(1)
    return failure
  })
  onTestFinished(() => slowFailure.mockRestore())
  expect(await comments.send()).toBe('')
  expect(comments.draft.value).toBe('')
  expect(slowFailure.mock.settledResults[0]?.value).not.toBe('')
})

test.each([
  { what: 'goes on', typed: ['你好，大', '你好，大家好'], kept: '，大家好' },
  { what: 'changes it', typed: ['您好'], kept: '您好' },
  { what: 'writes it again', typed: ['', '你好吗'], kept: '你好吗' },
])('whoever $what while a comment is on its way keeps what is new', async ({ typed, kept }) => {
  const { comments } = watch(alwaysOn)
  await expect.poll(isInRoom).toBe(true)
  comments.write('你好')
  comments.settle()
  // Not awaited, so that the typing below happens while the comment is on its way. Sent text is
  // cut off only where the field merely grew: `你好，大家好` leaves `，大家好`, but a field that was emptied
  // in between keeps all of `你好吗`.
  const sending = comments.send()
  for (const text of typed) comments.write(text)
  comments.settle()
  await sending
  expect(comments.draft.value).toBe(kept)
})

test('what was sent leaves the field when an input method has finished its word', async () => {
  const { comments } = watch(alwaysOn)
  await expect.poll(isInRoom).toBe(true)
  comments.write('你好')
  const sending = comments.send()
  // The word is still being composed, as no `settle` follows, so the field must not change under
  // the input method. Once it is settled as `你好大`, the sent `你好` goes and `大` remains.
  comments.write('你好da')
  await sending
  expect(comments.draft.value).toBe('你好da')
  comments.write('你好大')
  comments.settle()
  expect(comments.draft.value).toBe('大')
  await comments.send()
  await expect
    .poll(() => comments.messages.value.map(({ content }) => content))
    .toEqual(['你好', '大'])
})

test('a lesson enters its room again when the page over it closes', async () => {
  const covered = watch(alwaysOn)
  await expect.poll(isInRoom).toBe(true)
  await act(alwaysOn, 'say', '大家好')
  await expect.poll(() => covered.comments.messages.value).toHaveLength(1)
  const upper = watch(recorded)
  await expect.poll(() => state().loadingRoomState).toBe('success')

  // Starting the lower flow stops the upper one, so the later `upper.stop()` finds itself not
  // running and does nothing. Otherwise it would reset the store and release the room just being
  // entered.
  covered.start()
  upper.stop()
  flow = covered
  await expect.poll(isInRoom).toBe(true)
  await act(alwaysOn, 'say', '我们继续')
  await expect
    .poll(() => covered.comments.messages.value)
    .toMatchObject([{ content: '大家好' }, { content: '我们继续' }])
})

test('a login on the page enters the room', async () => {
  const { user } = account
  const logIn = () => {
    account.user = user
  }
  // Logs in again even if the test fails before it does so itself.
  onTestFinished(logIn)
  account.user = null
  watch(alwaysOn)
  await expect.poll(() => state().liveError?.type).toBe('login')
  logIn()
  await expect.poll(isInRoom).toBe(true)
})
