/*
 * Feeds made-up replies to the service calls and checks what `server_call.ts` makes of them: data,
 * or a failure with a text for the user. The cases cover refusals, unreadable or missing data and
 * empty pages. `replyWith` sets the reply before each call, and stays in force for several calls
 * in some tests.
 */
import { expect, test } from 'vitest'
import * as HttpService from '#app/service/network/http_service.ts'
import * as MicroMovieNetService from '#app/service/network/micro_movie_net_service.ts'
import { replyWith } from '#app/service/network/testing/reply.ts'

/**
 * Sort type 2 is why the videos below carry the like model 'like'.
 */
const hotVideos = () => HttpService.requestHotVideoData({ pageNum: 1, sortType: 2 })

// In the third case 'OK' must not reach the user: result 1 counts as success, so the missing data
// throw in `ask` and the general text is used.
test.each<[outcome: string, reply: Parameters<typeof replyWith>[0], failure: object]>([
  ['a refusal', { result: 503, error_msg: '服务繁忙' }, { message: '服务繁忙', offline: false }],
  ['a refusal that says nothing', { result: 503 }, { message: '服务异常，请稍后重试' }],
  ['a reply without data', { result: 1, msg: 'OK' }, { message: '服务异常，请稍后重试' }],
  ['no reply', null, { message: '网络连接失败，请检查网络', offline: true }],
])('%s becomes a failure with a text for the user', async (_, reply, failure) => {
  replyWith(reply)
  expect(await hotVideos()).toMatchObject({ failure })
})

test('a refusal keeps its reason where data count whatever the result code', async () => {
  // The empty data pass the check of the result code, but hold no `datas`. Reading them throws,
  // and the answer falls back to the refusal with its own text.
  replyWith({ result: 503, error_msg: '服务繁忙', data: {} })
  const failure = { message: '服务繁忙' }
  expect(await MicroMovieNetService.requestTokenAndPointList(1)).toMatchObject({ failure })
})

test('a user whose rights the server refuses to tell has none', async () => {
  for (const result of [403, 1]) {
    replyWith({ result })
    expect(await HttpService.getUserAuthorityInfo()).toEqual({ data: [] })
  }
  // These must stay failures: an empty list would claim that the user has no rights when nothing
  // is known.
  for (const broken of [null, { result: 0 }, { result: 503 }]) {
    replyWith(broken)
    expect(await HttpService.getUserAuthorityInfo()).toMatchObject({ failure: {} })
  }
})

// Values are not converted, so the text '7' is no id, and one unreadable item fails the whole
// list.
test.each([
  { hotPhotoInfos: [{ photoId: '7' }] },
  { hotPhotoInfos: [{ photoId: 7.5 }] },
  { hotPhotoInfos: [{}, { caption: 7 }] },
  { hotPhotoInfos: ['7'] },
  { hotPhotoInfos: [{ mainMvUrls: {} }] },
  {},
  [],
])('%j is a failure, not a broken list', async (data) => {
  replyWith({ result: 1, data })
  expect(await hotVideos()).toMatchObject({ failure: { message: '服务异常，请稍后重试' } })
})

test('missing and null fields of a reply are no error', async () => {
  // The null item is dropped, so one video is left of two entries.
  replyWith({ result: 1, data: { hotPhotoInfos: [null, { photoId: 7, caption: null }] } })
  expect(await hotVideos()).toMatchObject({
    data: [{ photoId: 7n, caption: null, mvUrl: null, likeModel: 'like' }],
  })
})

test('a page that is null is an empty one', async () => {
  // The keys are present but null, which `pageIn` reads as an empty page; without them the calls
  // would fail.
  replyWith({ result: 1, data: { hotPhotoInfos: null, effectAds: null, generalAds: null } })
  expect(await hotVideos()).toEqual({ data: [] })
  expect(await HttpService.requestEffectAdData(2)).toEqual({ data: [] })
  expect(await HttpService.requestGeneralAdData(4, 2)).toEqual({ data: [] })
})

test('the home tab has the sections to be shown, even if one cannot be read', async () => {
  const title = '标题'
  replyWith({
    result: 1,
    data: {
      conf: [
        { key: 'superiorAd', title, display: true },
        { key: 'selectedCase', title, display: true },
        { key: 'hotVideo', title, display: false },
        { key: 'filmCase', title },
        { key: 'toString', title, display: true },
        { key: 'creativeSearch', title, display: true },
      ],
      superiorAd: [{ photoId: 7 }],
      selectedCase: [{ contentId: 'seven' }],
      creativeSearch: [{ theme: '研报', caseType: 4, photoId: 8 }],
    },
  })
  // The order is that of `conf`. A section is left out if `display` is false or missing, or if its
  // key is unknown, even one like 'toString' that every plain object inherits. The unreadable case
  // costs its section the items, not its place.
  expect((await HttpService.requestHomeArticleData()).data).toMatchObject([
    { mode: 'goodAd', items: [{ photoId: 7n, likeModel: 'hot' }] },
    { mode: 'goodCase', items: [] },
    {
      mode: 'creation',
      items: [{ title: '研报', caseType: '创意研报', videoInfo: { photoId: 8n } }],
    },
  ])
})
