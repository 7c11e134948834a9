/*
 * Drives the upload page in a real browser, from the finished upload to the accepted order. The
 * network is mocked with two ready answers for the upload and one promise for the order, which the
 * test resolves itself. That holds the order open long enough to look at the loading message and
 * to count the requests.
 */
import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import MicroMovieUploadPage from '#app/pages/creation/micro_movie_upload_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { replyOf } from '#app/service/network/testing/reply.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { HttpManager, type NetworkResponse } from '#packages/plumo_network/index.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

startEngine()
const photo = create(MediaSchema, { path: '/external/album/IMG_20260118_173512.jpg', type: 0 })

test('films are ordered once, and a message shows while the order is being sent', async () => {
  // Ordering checks the login and this right first; without them no order would be sent.
  AccountManager.instance.user = loggedInUser(undefined, ['MAKE_MICRO_FILM'])
  const place = { endpoints: [`${location.origin}/uploads`], token: 'ticket' }
  const accept = (data: object) => replyOf({ result: 1, data })
  // A placeholder until the promise below is created. Its callback runs at once, so the real
  // resolver is in place before the page opens.
  let answerOrder = (_: NetworkResponse) => {}
  const order = new Promise<NetworkResponse>((resolve) => {
    answerOrder = resolve
  })
  const request = vi
    .spyOn(HttpManager.instance, 'request')
    .mockResolvedValueOnce(accept({ datas: [place] }))
    .mockResolvedValueOnce(accept({ resourceIds: ['photo'] }))
    .mockReturnValue(order)
  createRoot(document.body).render(
    <OverlayLayer>
      <NavigatorView navigator={appNavigator} />
    </OverlayLayer>,
  )
  // The page under test needs one beneath it, which comes into view again when the order succeeds.
  unawaited(appNavigator.push({ name: '/', view: '首页' }), 'the first page')
  const view = <MicroMovieUploadPage mediaList={[photo]} />
  unawaited(appNavigator.push({ name: 'page', view, transition: 'none' }), 'the page')
  await expect.element(page.getByText('个素材上传完成')).toBeVisible()

  // The real element is clicked twice with no wait in between, so the second click comes before
  // the loading message can cover the button.
  const button = page.getByRole('button', { name: '智能剪辑' }).element() as HTMLElement
  button.click()
  button.click()
  const loading = page.getByRole('progressbar', { name: '加载中' })
  await expect.element(loading).toBeVisible()
  // Two requests for the upload and one for the order; a second order would make it four.
  expect(request).toHaveBeenCalledTimes(3)
  answerOrder(accept({}))
  await expect.element(page.getByText('首页')).toBeVisible()
  await expect.element(loading).not.toBeInTheDocument()
})
