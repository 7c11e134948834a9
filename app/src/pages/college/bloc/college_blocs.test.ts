/*
 * Tests the stores of the college pages and the functions that judge their data. Most replies come
 * from a sample server, which can be told to refuse a request, while `replyWith` supplies the
 * malformed or incomplete ones. The server and the device are started once, before the network,
 * and the tests share them.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { readCollegeHomeData } from '#app/model/college_home_data.ts'
import { readCourseDetailModel } from '#app/model/course_detail_model.ts'
import { CollegeBloc, groupsOf } from '#app/pages/college/bloc/college_bloc.ts'
import {
  CourseDetailEventBloc,
  isComplete,
} from '#app/pages/college/bloc/course_detail_event_bloc.ts'
import { CourseListBloc } from '#app/pages/college/bloc/course_list_bloc.ts'
import { replyWith } from '#app/service/network/testing/reply.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

/**
 * Awaited at the top level because `startDevice` needs the settings of the running server, and
 * `initNetWork` runs after both.
 */
const { deviceSettings, setSwitch } = await startServer()
startDevice(deviceSettings)
beforeAll(initNetWork)
beforeEach(async () => {
  vi.restoreAllMocks()
  // `getData` shows a stored copy first, so a college kept from an earlier test could appear where
  // null groups are expected.
  await HttpManager.instance.cache.clearCache()
})

/**
 * Zero lessons builds a group with an empty list, which the college must leave out.
 */
const group = (categoryId: number, lessons = 1) => ({
  category: { categoryId },
  lessonList: Array.from({ length: lessons }, (_, lessonId) => ({ lessonId })),
})
/**
 * The ids 1, 2 and 3 are those that `groupsOf` knows as industry, authority and live.
 */
const college = { industrySelection: group(1), autority: group(2), live: group(3) }
const show = (...keys: string[]) => keys.map((key) => ({ key, display: true }))

// The name "toString" checks that the lookup finds just real groups and no inherited property.
// Live lessons alone give null, not an empty list, since both other groups are missing.
test.each<[what: string, data: Record<string, unknown>, kinds: string[] | null]>([
  [
    'the order of the server',
    { ...college, orderConfig: show('live', 'autority', 'industrySelection') },
    ['live', 'authority', 'industry'],
  ],
  [
    'a hidden group, and names that are none',
    {
      ...college,
      orderConfig: [{ key: 'live', display: false }, ...show('toString', 'bannerList', 'autority')],
    },
    ['authority'],
  ],
  [
    'groups without lessons or of an unknown kind',
    {
      industrySelection: group(1, 0),
      autority: group(9),
      orderConfig: show('industrySelection', 'autority'),
    },
    [],
  ],
  ['live lessons alone', { live: group(3), orderConfig: show('live') }, null],
])('the college shows %s', (_, data, kinds) => {
  // The optional chain yields undefined for null groups, and `toEqual` tells that apart from the
  // expected null.
  expect(groupsOf(readCollegeHomeData(data))?.map(({ kind }) => kind) ?? null).toEqual(kinds)
})

test('an unreadable college is a failure; a failed refresh keeps the content', async () => {
  const bloc = new CollegeBloc()
  // Refuses a single request, so the second `getData` below gets a proper answer.
  await setSwitch({ path: '/rest/vista/studio/academy/home', times: 1, refuse: true })
  expect(await bloc.getData()).toMatchObject({ offline: false })
  expect(bloc.content.value).toMatchObject({ groups: null, failure: { offline: false } })
  expect(await bloc.getData()).toBeNull()
  const { groups } = bloc.content.value
  expect(groups).toHaveLength(3)
  // A number in place of a group makes the whole reply unreadable.
  replyWith({ result: 1, data: { ...college, live: 7 } })
  expect(await bloc.getData()).toMatchObject({ offline: false })
  // `toBe` asks for the very same array: a failed refresh must put back the groups it found.
  expect(bloc.content.value.groups).toBe(groups)
})

test('a refused page of courses comes with the next try, without repetitions', async () => {
  const courses = new CourseListBloc(2n)
  await courses.getNewData()
  const path = '/rest/vista/studio/academy/lesson/list'
  // Refuses just the page that starts at cursor 10, and just once. The ten items of the first page
  // must survive, and `noMore` must stay false so that the next try is possible.
  await setSwitch({ path, fields: { pcursor: '10' }, times: 1, refuse: true })
  await courses.getMoreData()
  expect(courses.content.value).toMatchObject({ items: { length: 10 }, failure: {}, noMore: false })
  while (!courses.content.value.noMore) await courses.getMoreData()
  const ids = courses.content.value.items.map(({ lessonId }) => lessonId)
  // 25 ids of which 25 are distinct: the retry has neither lost nor repeated a course.
  expect([ids.length, new Set(ids).size]).toEqual([25, 25])
})

test('a course opens at its first lesson, and one without lessons does not open', async () => {
  const bloc = new CourseDetailEventBloc(2001n)
  await bloc.getData()
  bloc.showLesson(2)
  expect(bloc.content.value.course).toMatchObject({ currentIndex: 2 })
  // There is no lesson 99, so `openAt` gives null and the selection stays at 2.
  bloc.showLesson(99)
  expect(bloc.content.value.course).toMatchObject({ currentIndex: 2 })
  await bloc.getData()
  expect(bloc.content.value.course).toMatchObject({ currentIndex: 0 })
  // Four ways for a course to have no lessons. `refresh` clears the failure first, so the failure
  // found afterwards must come from this reply.
  for (const lessonContent of [undefined, null, {}, { contentList: [] }]) {
    replyWith({ result: 1, data: { title: '手机拍广告', lessonContent } })
    await bloc.refresh()
    expect(bloc.content.value).toMatchObject({ course: null, failure: {} })
  }
})

test('a course is complete without films, but not without its introduction', () => {
  // Empty texts count as present, because `isComplete` rejects only null ones. Without these
  // fields, as in the third check below, the introduction is incomplete even with pictures.
  const intro = { teacherNickName: '', teacherIntro: '', lessonOutline: '', lessonNotice: '' }
  const lessonContent = { contentList: [{ name: '光线' }] }
  const check = (lessonIntro: object | null) =>
    isComplete(readCourseDetailModel({ lessonIntro, lessonContent }))
  const pictures = { lessonPics: ['https://cdn.example/1.jpg'] }
  expect(check({ ...intro, ...pictures })).toBe(true)
  expect(check({ ...intro, lessonPics: [] })).toBe(false)
  expect(check(pictures)).toBe(false)
  expect(check(null)).toBe(false)
})
