import { createRoot } from 'react-dom/client'
import { beforeAll, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { readVideoInfo } from '#app/model/video_info.ts'
import { publishVideo, saveVideoToAlbum } from '#app/service/video_player/own_video_actions.ts'
import { albumFolderChannel } from '#host/device/native/album_contract.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { hostService } from '#platform/host_service.ts'
import { OverlayLayer } from '#toolkit/overlays.tsx'

startEngine()
const album = hostService(albumFolderChannel)
const filmAt = (path: string) =>
  readVideoInfo({ photoId: 7, mainMvUrls: [{ url: new URL(path, location.href).href }] })
const expectToast = (text: string) => expect.element(page.getByText(text)).toBeVisible()

beforeAll(() => {
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <OverlayLayer>{null}</OverlayLayer>,
  )
})

test('a video is kept once; one for a closed album leads to the permission', async () => {
  const film = filmAt('/assets/sample/clips/clip_01.mp4')
  const before = (await album.items('', 0, 1000)).length
  await album.openToApp(false)
  await saveVideoToAlbum(film)
  await page.getByRole('button', { name: '取消' }).click()
  expect(await album.items('', 0, 1000)).toHaveLength(before)
  await album.openToApp(true)

  await Promise.all([saveVideoToAlbum(film), saveVideoToAlbum(film)])
  await saveVideoToAlbum(film)
  await expectToast('已保存到本地相册')
  expect(await album.items('', 0, 1000)).toHaveLength(before + 1)
})

test('a download that fails, or one that is on its way already, is told', async () => {
  await saveVideoToAlbum(filmAt('/assets/sample/clips/gone.mp4'))
  await expectToast('下载失败')
  const film = filmAt('/assets/sample/clips/clip_02.mp4')
  const first = saveVideoToAlbum(film)
  await saveVideoToAlbum(film)
  await expectToast('视频正在下载中')
  await first
  await expectToast('已保存到本地相册')
})

test('nothing is published without the app for it', async () => {
  await publishVideo(filmAt('/assets/sample/clips/clip_03.mp4'))
  await expectToast('请安装青禾APP后重试')
})
