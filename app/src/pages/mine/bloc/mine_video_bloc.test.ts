import { expect, test, vi } from 'vitest'
import { readVideoInfo } from '#app/model/video_info.ts'
import { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'

vi.mock(import('#app/service/network/http_service.ts'), async (original) => ({
  ...(await original()),
  requestMyVideos: vi.fn(),
}))

test('a short page is followed by the next one, and not requested again', async () => {
  vi.spyOn(AccountManager.instance, 'isLogin', 'get').mockReturnValue(true)
  // The first page has lost a film that cannot be read.
  const pages = [14, 15, 3, 0]
  const requests = vi.mocked(HttpService.requestMyVideos)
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
