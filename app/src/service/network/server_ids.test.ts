import { beforeAll, expect, test } from 'vitest'
import { getAnalyseDetailOverview } from '#app/pages/analyze/detail/base/analyse_detail_chart_network.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { dataOf } from '#app/service/network/testing/data_of.ts'
import { initNetWork } from '#app/start_network.ts'
import { json, startNetwork } from '#packages/plumo_network/testing/network.ts'
import { parseJson } from '#toolkit/json_text.ts'

/** No number is as exact. */
const digits = '5190000000000000123'
const photoId = 5190000000000000123n

const { calls, answerWith } = await startNetwork()
beforeAll(initNetWork)

const answerWithData = (data: string) =>
  answerWith((response) => {
    response.writeHead(200, { 'content-type': 'application/json; charset=utf-8' })
    response.end(`{"result":1,"data":${data}}`)
  })

test('an id of 19 digits goes from a reply, or its copy, into the next request', async () => {
  const hotVideos = () => dataOf(HttpService.requestHotVideoData({ pageNum: 1, sortType: 1 }))
  answerWithData(`{"hotPhotoInfos":[{"photoId":${digits},"likeTimes":${digits}}]}`)
  expect(await hotVideos()).toMatchObject([{ photoId, likeTimes: Number(digits) }])
  answerWith(json({}, 500))
  expect(await hotVideos()).toMatchObject([{ photoId, likeTimes: Number(digits) }])

  await getAnalyseDetailOverview(photoId, 'week')
  expect(calls.at(-1)?.body).toBe(`{"photoId":${digits},"timeType":1}`)
})

test('films of the user are listed and deleted by ids that are texts', async () => {
  answerWithData(`{"datas":[{"productId":"${digits}"},{"productId":"draft"}]}`)
  const films = await dataOf(HttpService.requestMyVideos(1, 3))
  expect(films.map((film) => film.photoId)).toEqual([photoId])
  await HttpService.mircoDeleteVideo(String(films[0]?.photoId))
  expect(calls.at(-1)?.body).toBe(`{"productId":"${digits}"}`)
})

test('the phone stores a login with the whole id of its user', async () => {
  const account = AccountManager.instance
  account.user = loggedInUser(parseJson(`{"userId":${digits}}`))
  await account.persistUserInfo()
  account.user = null
  await account.restore()
  expect(account.userId).toBe(digits)
})
