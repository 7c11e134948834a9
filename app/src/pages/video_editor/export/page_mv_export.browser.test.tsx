/*
 * Runs the real export page in a browser above two plain pages of the navigator. The phone is
 * played by a status sent from the host end of the link, and the server by a request spy that
 * leaves the registration of the film unanswered. The page is closed in that gap, and the test
 * looks at which page is then on top.
 */
import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { mvPreviewChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { ExportPageType } from '#app/model/export_page_type.ts'
import ExportPage from '#app/pages/video_editor/export/page_mv_export.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { HttpManager, NetworkResponse } from '#packages/plumo_network/index.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { appService } from '#platform/rpc.ts'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { ClipStatusType, VideoExportCallback } from '#proto/gen/video_export_pb.js'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

const [app, host] = linkPair()
connectHost(app)

test('a user who closes the page while the server still adds the film is back at the template', async () => {
  const done = { $typeName: 'mv.Void' } as const
  vi.spyOn(mvPreviewChannelApi, 'export').mockResolvedValue(done)
  vi.spyOn(mvPreviewChannelApi, 'cancelExport').mockResolvedValue(done)
  const request = vi.spyOn(HttpManager.instance, 'request')
  // Requests without a queued reply get this promise, which does not settle. The film therefore
  // stays between uploaded and registered.
  request.mockReturnValue(new Promise(() => {}))
  const noFilms = {
    code: 200,
    message: '',
    map: { data: {} },
    data: {},
    resultCode: 1,
    isError: false,
  }
  request.mockResolvedValueOnce(new NetworkResponse(noFilms))

  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0'
  createRoot(frame).render(<NavigatorView navigator={appNavigator} />)
  const open = (name: string, view: React.ReactNode) =>
    unawaited(appNavigator.push({ name, view, transition: 'none' }), name)
  open('/', '首页')
  open('template', '模板')
  const projectWrapper = create(VideoProjectWrapperSchema)
  open('export', <ExportPage type={ExportPageType.MV} projectWrapper={projectWrapper} />)
  // The page has to be mounted, and its export started by the effect, before the phone reports. An
  // earlier status could go unheard.
  await expect.element(page.getByText('0%')).toBeVisible()

  await appService(VideoExportCallback, host).clipPostTaskStatus({
    encodeStatus: ClipStatusType.Clip_Success,
    uploadStatus: ClipStatusType.Clip_Success,
    outputPath: '/album/film.mp4',
    uploadToken: 'token',
  })
  // A percentage is shown neither by a finished nor by a failed export, so this also proves that
  // the registration is still open.
  await expect.element(page.getByText('100%')).toBeVisible()
  expect(request.mock.lastCall?.[0].path).toMatch('product/upload')
  // The button has this label until the film is finished. Afterwards another one takes its place,
  // which goes back to the first page.
  await page.getByRole('button', { name: '关闭' }).click()
  await expect.poll(() => appNavigator.top?.name).toBe('template')
})
