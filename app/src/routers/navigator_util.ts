/** Opens the pages that many others lead to. Nobody waits for their end. */

import { appNavigator } from '#app/routers/app_navigator.ts'
import type { VideoDetailInterface } from '#app/service/video_player/interface/video_detail_interface.ts'
import type { PageArguments } from '#packages/qrouter_generator/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** One video of a list. */
export const goVideoWrapperPage = (
  videoDetailInterface: VideoDetailInterface,
  index: number,
  pageName: string,
  tab: string,
) => open('videoFullScreenPlayWrapper', { videoDetailInterface, index, pageName, tab })

/** All videos of a list, from the one that the list is at. */
export const goVideoListPage = (videoDetailInterface: VideoDetailInterface, pageName: string) =>
  open('videoFullScreenPlay', { videoDetailInterface, pageName })

export const goCaseDetailPage = (model: object) => open('caseDetail', { model })

export const goWebPage = (url: string, log: { pageName?: string; pageParams?: object } = {}) =>
  open('webView', { url, ...log })

function open(page: string, args: PageArguments): void {
  unawaited(appNavigator.pushNamed(`plumo://dock/${page}`, args), `opening ${page}`)
}
