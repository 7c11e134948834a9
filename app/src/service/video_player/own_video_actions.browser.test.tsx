import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { beforeAll, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { readVideoInfo } from '#app/model/video_info.ts'
import { requestMyVideoUrl } from '#app/service/network/editor_endpoints.ts'
import { publishVideo, saveVideoToAlbum } from '#app/service/video_player/own_video_actions.ts'
import { Publishing } from '#app/service/video_player/publishing.tsx'
import { albumFolder, albumFolderChannel } from '#host/device/native/album_contract.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { directories, files } from '#platform/files.ts'
import { hostService } from '#platform/host_service.ts'
import { AppInstalledResponseSchema } from '#proto/gen/platform_api_pb.js'
import { OverlayLayer } from '#toolkit/overlays.tsx'

vi.mock('#app/service/network/editor_endpoints.ts', { spy: true })

startEngine()
const album = hostService(albumFolderChannel)
let lastId = 100
const filmAt = (path: string, photoId = ++lastId) =>
  readVideoInfo({ photoId, mainMvUrls: [{ url: new URL(path, location.href).href }] })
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

test('a film whose address changes is kept once, also if the known one has expired', async () => {
  const film = '/assets/sample/clips/clip_05.mp4'
  const before = (await album.items('', 0, 1000)).length
  vi.mocked(requestMyVideoUrl).mockResolvedValueOnce(
    new URL(`${film}?sign=two`, location.href).href,
  )
  await saveVideoToAlbum(filmAt('/assets/sample/clips/expired.mp4?sign=one', 55))
  expect(await album.items('', 0, 1000)).toHaveLength(before + 1)
  await saveVideoToAlbum(filmAt(`${film}?sign=three`, 55))
  expect(await album.items('', 0, 1000)).toHaveLength(before + 1)
})

test('the login page of a Wi-Fi is not kept as a film, nor beside it', async () => {
  const film = (signature: string) =>
    filmAt(`/assets/sample/clips/clip_04.mp4?sign=${signature}`, 56)
  const before = await files.list(albumFolder)
  const downloads = await files.list(`${directories.external}/res`)
  vi.spyOn(HttpManager.instance, 'download').mockImplementationOnce(async (_, path) => {
    await files.writeText(path, '<p>请登录</p>')
    return true
  })
  await saveVideoToAlbum(film('one'))
  await expectToast('下载失败')
  expect(await files.list(albumFolder)).toEqual(before)
  await saveVideoToAlbum(film('two'))
  expect(await files.list(albumFolder)).toHaveLength(before.length + 1)
  expect(await files.list(`${directories.external}/res`)).toEqual(downloads)
})

test('a toast tells of a failed download, and of one that is still running', async () => {
  await saveVideoToAlbum(filmAt('/assets/sample/clips/gone.mp4'))
  await expectToast('下载失败')
  const { instance } = HttpManager
  const download = instance.download.bind(instance)
  let goOn = () => {}
  const held = new Promise<void>((resolve) => {
    goOn = resolve
  })
  vi.spyOn(instance, 'download').mockImplementationOnce(async (...call) => {
    await held
    return download(...call)
  })
  const film = filmAt('/assets/sample/clips/clip_02.mp4')
  const first = saveVideoToAlbum(film)
  await saveVideoToAlbum(film)
  await expectToast('视频正在下载中')
  goOn()
  await first
  await expectToast('已保存到本地相册')
})

test('a video is published in the main app, if that is installed', async () => {
  const film = filmAt('/assets/sample/clips/clip_03.mp4')
  vi.spyOn(platformApiChannelApi, 'isAppInstalled').mockResolvedValueOnce(
    create(AppInstalledResponseSchema, { isAppInstalled: false }),
  )
  await publishVideo(film)
  await expectToast('请安装青禾APP后重试')

  const shared = `${directories.external}/shared`
  expect(await files.exists(shared)).toBe(false)
  await publishVideo(film)
  await expect.poll(() => files.list(shared)).toHaveLength(1)
  await saveVideoToAlbum(film)
  await publishVideo(film)
  await expect.poll(() => files.list(shared)).toHaveLength(2)
})

test('each video says that it is being published until its own film is there', async () => {
  const ends: (() => void)[] = []
  vi.spyOn(HttpManager.instance, 'download').mockImplementation(
    (url, _path, callBack) =>
      new Promise((resolve) => {
        ends.push(() => {
          callBack?.onDownloadFailure?.(0, 'gone', url, 'badStatus')
          resolve(false)
        })
      }),
  )
  const films = [filmAt('/one.mp4', 21), filmAt('/two.mp4', 22), readVideoInfo({ photoId: 23 })]
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    films.map((film) => <Publishing key={film.photoId} video={film} />),
  )
  const marks = page.getByText('发布中')
  const publishing = films.map(publishVideo)
  await expect.poll(() => ends.length).toBe(2)
  await publishing[2]
  await expectToast('发布失败')
  expect(marks.elements()).toHaveLength(2)
  ends[0]?.()
  await publishing[0]
  await expect.poll(() => marks.elements().length).toBe(1)
  ends[1]?.()
  await expect.poll(() => marks.elements().length).toBe(0)
})
