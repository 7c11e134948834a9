/*
 * Checks the iOS path of opening an own film, where a film without an address is first looked up
 * on the phone. The lookup is mocked so that it refreshes the list before it answers, and the film
 * that was tapped must still open with the path that was found.
 */
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { playablePath } from '#app/cache/own_films.ts'
import { readOwnVideo } from '#app/model/video_info.ts'
import { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'
import { OwnVideoCard } from '#app/pages/mine/videos/own_videos.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'

vi.mock('#app/cache/own_films.ts')
// Replaces just the platform and keeps the rest of the module real. Without 'ios' the card would
// open the film without a lookup.
vi.mock(import('#platform/device_info.ts'), async (original) => {
  const actual = await original()
  return { ...actual, deviceInfo: () => ({ ...actual.deviceInfo(), platform: 'ios' }) }
})

test('a film that an iPhone finds in its album opens, even if its list was refreshed meanwhile', async () => {
  const film = readOwnVideo({ productId: '7', name: '新店开业' })
  const list = new MineVideoBloc(3)
  list.restart([film])
  // The refresh happens in the middle of the lookup, so the card finds its film in the list before
  // the wait but no longer after it.
  vi.mocked(playablePath).mockImplementation(async () => {
    list.restart([readOwnVideo({ productId: '8' })])
    return '/album/film.mp4'
  })
  const opened = vi.spyOn(appNavigator, 'pushWithObjects').mockResolvedValue(undefined)
  const root = document.body.appendChild(document.createElement('div'))
  createRoot(root).render(<OwnVideoCard video={film} list={list} title="视频剪辑" />)
  await page.getByRole('button', { name: '新店开业' }).click()
  // The click handler is asynchronous, so the call is polled for. Until the page is pushed there
  // is no last call, and the optional access gives undefined instead of throwing.
  await expect
    .poll(() => opened.mock.lastCall?.[1])
    .toMatchObject({ video: { photoId: 7n, mvUrl: '/album/film.mp4' } })
})
