/*
 * Runs both kinds of lesson list against a sample server, whose settings the device needs before
 * the network is set up. The recorded list is paged through a refused request to show that the
 * items stay and that the same page can be asked for again.
 */
import { beforeAll, expect, test } from 'vitest'
import { LiveCourseListDataSource } from '#app/pages/live/live_course_list_data_source.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { deviceSettings, setSwitch } = await startServer()
startDevice(deviceSettings)
beforeAll(initNetWork)

const listed = ({ content }: LiveCourseListDataSource) =>
  content.value.items.map(({ lessonId }) => lessonId)

test('announced and recorded lessons have a list each, which survives a failed page', async () => {
  const foreshow = new LiveCourseListDataSource('foreshow')
  await foreshow.refresh()
  expect(new Set(foreshow.content.value.items.map(({ liveStatus }) => liveStatus))).toEqual(
    new Set([1, 2]),
  )
  expect(foreshow.content.value.noMore).toBe(true)

  const replay = new LiveCourseListDataSource('replay')
  await replay.refresh()
  expect(listed(replay)).toHaveLength(10)
  // Only one request is refused, so the second loadMore below succeeds without resetting the
  // switch.
  await setSwitch({ path: '/rest/vista/studio/academy/live/list', times: 1, refuse: true })
  await replay.loadMore()
  expect(replay.content.value).toMatchObject({ failure: { offline: false }, noMore: false })
  await replay.loadMore()
  expect(replay.content.value).toMatchObject({ failure: null, noMore: true })
  expect(listed(replay)).toHaveLength(11)
  // The first page of 10 plus one more lesson makes 11 different ids, so the retry neither
  // repeated nor lost a row.
  expect(new Set(listed(replay)).size).toBe(11)
})
