import { beforeEach, expect, test, vi } from 'vitest'
import { readVideoInfo } from '#app/model/video_info.ts'
import { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'

vi.mock(import('#app/service/network/http_service.ts'), async (original) => ({
  ...(await original()),
  requestMyVideos: vi.fn(),
  mircoDeleteVideo: vi.fn(),
}))
beforeEach(() => {
  vi.spyOn(AccountManager.instance, 'isLogin', 'get').mockReturnValue(true)
})

const requests = vi.mocked(HttpService.requestMyVideos)

test('a short page is followed by the next one, and not requested again', async () => {
  // The first page has lost a film that cannot be read.
  const pages = [14, 15, 3, 0]
  requests.mockImplementation(async (page) => ({
    data: Array.from({ length: pages[page - 1] ?? 0 }, (_, index) =>
      readVideoInfo({ photoId: 100 * page + index }),
    ),
  }))
  const films = new MineVideoBloc(3)
  await films.getNewData()
  while (!films.content.value.noMore) await films.getMoreData()
  expect(requests.mock.calls.map(([page]) => page)).toEqual([1, 2, 3, 4])
  expect(films.content.value.items).toHaveLength(32)
})

test('a deletion hides no films behind a page with some that cannot be read', async () => {
  const stored = Array.from({ length: 50 }, (_, index) => index + 1)
  const unreadable = [5, 16, 31]
  requests.mockImplementation(async (page) => ({
    data: stored
      .slice(15 * (page - 1), 15 * page)
      .filter((photoId) => !unreadable.includes(photoId))
      .map((photoId) => readVideoInfo({ photoId })),
  }))
  vi.mocked(HttpService.mircoDeleteVideo).mockImplementation(async (id) => {
    stored.splice(stored.indexOf(Number(id)), 1)
    return { data: undefined }
  })
  const films = new MineVideoBloc(3)
  await films.getNewData()
  const [first] = films.content.value.items
  if (first) films.deleteVideo(first)
  while (!films.content.value.noMore) await films.getMoreData()
  expect(films.content.value.items).toHaveLength(46)
})
