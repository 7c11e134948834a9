/*
 * Calls the running sample server as a phone does and checks the content of its replies: feeds and
 * their filters, rankings, lists with cursors, ids, and the files that replies name. One server
 * and one login serve all tests, so what a test changes stays for those after it. Hence they
 * compare with a figure read just before, or undo what they did. Most expectations are relations
 * between replies, such as a total and the items found, so that content can be added without
 * touching them.
 */
import { beforeAll, expect, test } from 'vitest'
import { writeJson } from '#sample_server/json.ts'
import type { Reply } from '#sample_server/testing/phone.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { origin, phone } = await startServer()
const files = `${origin}/udata/pkg/BQ-PLUMO`
beforeAll(() => phone.logIn(1))

/**
 * Asks for one page with no condition set: zeros and an empty text leave the feed whole. The given
 * conditions are spread last and so replace these defaults.
 */
const inspired = (conditions: object, pageNum = 1) =>
  phone.call('/rest/vistaStudio/inspired/list', {
    pageNum: String(pageNum),
    pageSize: '30',
    queryCond: '',
    platformSourceId: '0',
    firstIndustryId: '0',
    secondIndustryId: '0',
    formatId: '0',
    inspiredSortTypeId: '0',
    ...conditions,
  })

test('the inspiration feed ends after its last page and shows nothing twice', async () => {
  const pages: Reply[] = []
  // The next page number is the count of pages read so far plus one: 1, 2, 3 and so on. The empty
  // page that ends the loop is kept too, so more than three pages means at least three with
  // content.
  do pages.push(await inspired({}, pages.length + 1))
  while (pages.at(-1)?.data.inspiredAds.length)
  const ids = pages.flatMap(({ data }) => data.inspiredAds).map(({ photoId }) => photoId)
  expect(pages.length).toBeGreaterThan(3)
  expect(new Set(ids).size).toBe(ids.length)
  // The total counts the whole feed, not the page it came with, so the first reply must already
  // know how many items the loop will find.
  expect(ids.length).toBe(pages[0]?.data.totalSize)
})

test('each condition of the inspiration feed keeps a part of it', async () => {
  const { adIndustries } = (await phone.call('/rest/vistaStudio/inspired/adIndustryList')).data
  const [game] = adIndustries
  const all = (await inspired({})).data.totalSize
  const first = { firstIndustryId: String(game.industryId) }
  const second = { ...first, secondIndustryId: String(game.children[0].industryId) }
  const sizes = []
  // The order counts: the checks below take the first size for the industry and the second for the
  // same industry narrowed to one of its children.
  for (const conditions of [first, second, { platformSourceId: '2' }, { queryCond: '火锅' }]) {
    const { inspiredAds, totalSize } = (await inspired(conditions)).data
    // An empty result would also be smaller than the whole, so a condition that matches nothing
    // must not pass as a working filter.
    expect(inspiredAds.length).toBeGreaterThan(0)
    sizes.push(totalSize)
  }
  // If even the largest of the four is smaller than the whole feed, each condition has left
  // something out.
  expect(Math.max(...sizes)).toBeLessThan(all)
  expect(sizes[1]).toBeLessThan(sizes[0])
  expect((await inspired({ queryCond: '没有这样的广告' })).data.inspiredAds).toEqual([])
})

test('each ranking of the hot videos is in the order of its own figure', async () => {
  for (const [sortType, figure] of [
    [1, 'playingTimes'],
    [2, 'likeTimes'],
    [3, 'commentTimes'],
  ] as const) {
    const { data } = await phone.call('/rest/vistaStudio/hotPhoto/list', {
      sortType,
      pageNum: 1,
      pageSize: 20,
    })
    const figures = data.hotPhotoInfos.map((video: Reply) => video[figure])
    // Sorting a copy from high to low must change nothing. Equal figures may stand in either
    // order.
    expect(figures).toEqual(figures.toSorted((one: number, other: number) => other - one))
  }
})

test('lists with a cursor are read to their end', async () => {
  // Reads a list from the empty cursor on, passing each reply's cursor to the next call, until it
  // is "no_more". The caller says where the items are, as the replies nest them differently. A
  // server that never sent the last cursor would keep this loop running until the test times out.
  const read = async (path: string, fields: object, items: (reply: Reply) => Reply[]) => {
    const found: Reply[] = []
    for (let pcursor = ''; pcursor !== 'no_more'; ) {
      const reply = await phone.call(path, { ...fields, pcursor })
      found.push(...items(reply))
      pcursor = reply.data.pcursor
    }
    return found
  }
  const templates = (fields: object) =>
    read(
      '/rest/vistaStudio/template/cursor/list',
      { count: 20, ...fields },
      ({ data }) => data.dataList,
    )
  const all = await templates({ industryId: 0, classId: 0, sortType: 'hot' })
  // With 20 asked for at a time, more than 40 templates take at least three calls, so the cursor
  // is followed more than once and a repeated page would show up as double ids.
  expect(all.length).toBeGreaterThan(40)
  expect(new Set(all.map(({ id }) => id)).size).toBe(all.length)
  expect(await templates({ industryId: 92, classId: 0 })).toHaveLength(4)

  const lessons = await read(
    '/rest/vista/studio/academy/lesson/list',
    { categoryId: 2, count: 10 },
    ({ data }) => data.dataList.lessonList,
  )
  // This number does not divide by the 10 asked for at a time, so the last, shorter part has to
  // arrive as well.
  expect(lessons).toHaveLength(25)
})

test('a rounded id finds nothing', async () => {
  const fields = { categoryId: 2, count: 1 }
  const { data } = await phone.call('/rest/vista/studio/academy/lesson/list', fields)
  const [{ lessonId }] = data.dataList.lessonList
  const detail = (lessonId: bigint | number) =>
    phone.call('/rest/vista/studio/academy/lesson/detail', { lessonId })
  expect((await detail(lessonId)).result).toBe(1)
  // The id has more digits than a double can hold, so Number() turns it into a neighbouring one.
  // The server must not answer that with the lesson of the nearest id, or a client that rounds ids
  // would go unnoticed.
  expect((await detail(Number(lessonId))).result).toBe(404)
})

test('a replay that was opened counts as watched', async () => {
  const newestReplay = async () => {
    const fields = { categoryId: 3, liveStatus: '3', pcursor: '', count: 10 }
    const { data } = await phone.call('/rest/vista/studio/academy/live/list', fields)
    return data.dataList.lessonList[0]
  }
  const { lessonId, playTimes } = await newestReplay()
  await phone.call('/rest/vista/studio/academy/live/inc', { lessonId })
  // The list is read anew, since the count must have changed on the server. Comparing the lesson's
  // id as well makes sure that both counts belong to the same replay.
  expect(await newestReplay()).toMatchObject({ lessonId, liveStatus: 3, playTimes: playTimes + 1 })
})

test('an industry is followed until its user leaves it', async () => {
  // The reply also lists industries with another status, so those that are followed have to be
  // picked out.
  const followed = async () => {
    const { data } = await phone.call('/rest/vistaStudio/userCentor/preferenceIndustryId/list')
    return data.firstIndustryIds.filter(({ status }: Reply) => status === 1)
  }
  const operate = (operate: number) =>
    phone.call('/rest/vistaStudio/userCentor/operateIndustryPreference', {
      firstIndustryId: 1003,
      operate,
    })
  await operate(1)
  expect(await followed()).toEqual([
    { firstIndustryId: 1003, firstIndustryName: '金融', status: 1 },
  ])
  // Operation 2 takes back what 1 did. This is checked, and it also leaves the shared user without
  // followed industries, as the test found them.
  await operate(2)
  expect(await followed()).toEqual([])
})

test('every picture, clip and page that replies name is there', async () => {
  // The categories are needed first: the effects of each one are asked for in a call of their own
  // below.
  const { data: effects } = await phone.call('/rest/vistaStudio/material/soundeffect/category/list')
  const replies = await Promise.all([
    phone.call('/rest/vistaStudio/home/app/rotatePics'),
    phone.call('/rest/vista/studio/home/v1'),
    phone.call('/rest/vistaStudio/hotPhoto/list', { pageSize: 1000 }),
    phone.call('/rest/vistaStudio/adCase/effectAd/list'),
    phone.call('/rest/vistaStudio/adCase/generalAd/list', { caseType: 4 }),
    phone.call('/rest/vistaStudio/material/music/list', { count: 1000 }),
    ...effects.categoryList.map(({ categoryId }: Reply) =>
      phone.call('/rest/vistaStudio/material/soundeffect/list', { categoryId }),
    ),
    phone.call('/rest/vista/studio/academy/home'),
    phone.call('/rest/vista/studio/academy/lesson/detail', { lessonId: 2001 }),
    phone.call('/rest/vista/studio/academy/live/detail', { lessonId: 3007 }),
    phone.call('/rest/vistaStudio/my/product/list', { sourceType: 3 }),
    phone.call('/rest/vistaStudio/userCentor/user/info'),
    phone.call('/rest/creative/statistics/asset/analysis/app/use/top', {
      photoId: 6276409258,
      timeType: 2,
      type: 4,
      topNum: 5,
    }),
  ])
  // Finds addresses anywhere in the replies, however deep, by searching their JSON text up to the
  // closing quote. The set keeps an address that several replies share from being fetched twice.
  const addresses = new Set(writeJson(replies).match(/http:[^"]+/g))
  // Guards the loop below, which would pass without checking anything if the search found no
  // addresses.
  expect(addresses.size).toBeGreaterThan(200)
  const missing: string[] = []
  for (const address of addresses) {
    // HEAD asks for the status without the content, which would be slow for films. Failures are
    // collected, so one run names every missing file.
    if (!(await fetch(address, { method: 'HEAD' })).ok) missing.push(address)
  }
  expect(missing).toEqual([])
})

test('fonts and clips can be read by other sites, a clip also from the middle', async () => {
  const font = await fetch(`${files}/Din1451.ttf`)
  expect([font.status, font.headers.get('access-control-allow-origin')]).toEqual([200, '*'])
  // The content is not needed, and a body left unread could keep its connection occupied.
  await font.body?.cancel()
  const { data } = await phone.call('/rest/vistaStudio/hotPhoto/list', { pageSize: 1 })
  const [{ mainMvUrls, coverThumbnailUrls }] = data.hotPhotoInfos
  // Both ends of a byte range are included, so this asks for four bytes. An MP4 file begins with
  // the four-byte size of its first box, followed by the box's type, "ftyp". A server that ignored
  // the range would send the whole clip with status 200.
  const range = { headers: { range: 'bytes=4-7' } }
  const clip = await fetch(mainMvUrls[0].url, range)
  expect([clip.status, clip.headers.get('access-control-allow-origin')]).toEqual([206, '*'])
  expect(await clip.text()).toBe('ftyp')
  // Players use up all connections that a browser opens to one host.
  expect(new URL(clip.url).host).not.toBe(new URL(coverThumbnailUrls[0].url).host)
})
