import { expect, test } from 'vitest'
import * as HttpService from '#app/service/network/http_service.ts'
import * as MicroMovieNetService from '#app/service/network/micro_movie_net_service.ts'
import { replyWith } from '#app/service/network/testing/reply.ts'

const hotVideos = () => HttpService.requestHotVideoData({ pageNum: 1, sortType: 2 })
const home = async () => (await HttpService.requestHomeArticleData()).data

const refused = expect.objectContaining({ code: 200, message: '服务繁忙' })
const unanswered = expect.objectContaining({ code: -1, message: '网络异常' })

test.each<[name: string, call: () => Promise<unknown>, refusal: object, noReply: object]>([
  ['banners', () => HttpService.requestHomeBannerData(), { value: [] }, { value: [] }],
  ['the home tab', home, { value: null }, { value: null }],
  ['hot videos', hotVideos, { value: refused }, { value: unanswered }],
  ['a case', () => HttpService.requestEffectAdDetailData(), { value: null }, { error: unanswered }],
  [
    'templates',
    () =>
      HttpService.requestTemplatesByFilterCondition({
        pcursor: '20',
        industryId: 0,
        classId: 0,
        sortType: 'hot',
      }),
    { value: { pCursor: '', response: expect.objectContaining({ data: null }) } },
    { value: { pCursor: '', response: expect.objectContaining({ data: null }) } },
  ],
  [
    'rights',
    () => HttpService.getUserAuthorityInfo(),
    { value: { authorities: [] } },
    { error: unanswered },
  ],
  [
    'a place for a film',
    () => HttpService.requestVideoUploadToken(),
    { value: null },
    { value: null },
  ],
  [
    'an uploaded film',
    () => HttpService.uploadVideo(3, 'token'),
    { value: { produceStatus: -1, sourceType: null, videoId: null } },
    { error: unanswered },
  ],
  [
    'places for materials',
    () => MicroMovieNetService.requestTokenAndPointList(1),
    { error: refused },
    { error: unanswered },
  ],
  [
    'an order for films',
    () => MicroMovieNetService.produce({ resourceIds: [], types: [], expectNum: 1, format: 1 }),
    { value: 503 },
    { error: unanswered },
  ],
])('tells callers that ask for %s of a refusal and of no reply', async (_, call, ...outcomes) => {
  const outcome = () =>
    call().then(
      (value) => ({ value }),
      (error) => ({ error }),
    )
  replyWith({ result: 503, error_msg: '服务繁忙' })
  expect(await outcome()).toEqual(outcomes[0])
  replyWith(null)
  expect(await outcome()).toEqual(outcomes[1])
})

test.each([
  ['"photoId" must be an integer', { hotPhotoInfos: [{ photoId: '7' }] }],
  ['"photoId" must be an integer', { hotPhotoInfos: [{ photoId: 7.5 }] }],
  ['"caption" must be a text', { hotPhotoInfos: [{}, { caption: 7 }] }],
  ['"hotPhotoInfos" must be a list of objects', { hotPhotoInfos: ['7'] }],
  ['"mainMvUrls" must be a list of objects', { hotPhotoInfos: [{ mainMvUrls: {} }] }],
  ['"data" must be an object', []],
])('reads no reply where %s', async (message, data) => {
  replyWith({ result: 1, data })
  await expect(hotVideos()).rejects.toThrow(new TypeError(message))
})

test('what is missing or null in a reply is no error', async () => {
  replyWith({ result: 1, data: { hotPhotoInfos: [null, { photoId: 7, caption: null }] } })
  expect(await hotVideos()).toMatchObject([
    { photoId: 7, caption: null, mvUrl: null, likeModel: 'like' },
  ])
})

test('the home tab has the sections that the server wants shown, also where one cannot be read', async () => {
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
  expect(await home()).toMatchObject([
    { mode: 'goodAd', items: [{ photoId: 7, likeModel: 'hot' }] },
    { mode: 'goodCase', items: [] },
    {
      mode: 'creation',
      items: [{ title: '研报', caseType: '创意研报', videoInfo: { photoId: 8 } }],
    },
  ])
})
