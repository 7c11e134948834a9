import { afterEach, expect, test, vi } from 'vitest'
import { readVideoInfo } from '#app/model/video_info.ts'
import { MineMicroVideoBloc } from '#app/pages/mine/bloc/mine_micro_video_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'

vi.mock(import('#app/service/network/http_service.ts'), async (original) => ({
  ...(await original()),
  requestMyVideos: vi.fn(async () => ({ data: [] })),
  pollingMircoVideos: vi.fn(),
}))
afterEach(() => {
  vi.useRealTimers()
})

test('a film that takes long to render is polled until it is done', async () => {
  vi.useFakeTimers()
  vi.spyOn(AccountManager.instance, 'isLogin', 'get').mockReturnValue(true)
  const polls = vi.mocked(HttpService.pollingMircoVideos)
  polls.mockResolvedValue({ data: { finished: [], unfinishedIds: ['7'] } })
  const films = new MineMicroVideoBloc()
  await films.getNewData()
  await vi.advanceTimersByTimeAsync(10 * 60_000)
  expect(films.pollingSize.value).toBe(1)

  polls.mockResolvedValue({
    data: { finished: [readVideoInfo({ photoId: 7 })], unfinishedIds: [] },
  })
  await vi.advanceTimersByTimeAsync(30_000)
  expect(films.pollingSize.value).toBe(0)
  expect(films.content.value.items).toMatchObject([{ photoId: 7n }])
  polls.mockClear()
  await vi.advanceTimersByTimeAsync(10 * 60_000)
  expect(polls).not.toHaveBeenCalled()
})
