/**
 * Functions that open pages with arguments that do not fit into a URL. Pages that belong together
 * have theirs in a file beside this one.
 */

import type { Params } from '#app/logger/event_record.ts'
import type { Article } from '#app/model/article.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import type { UCUserInfo } from '#app/service/account/user_info.ts'
import type { VideoDetailInterface } from '#app/service/video_player/interface/video_detail_interface.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Opens a single video of a list, or one that the list may have lost meanwhile. */
export function goVideoWrapperPage(
  videoDetailInterface: VideoDetailInterface,
  index: number,
  pageName: string,
  tab: string,
  video = videoDetailInterface.content.value.items[index],
): void {
  open('videoFullScreenPlayWrapper', { videoDetailInterface, video, index, pageName, tab })
}

/** Opens all videos of a list, at the current one. */
export function goVideoListPage(
  videoDetailInterface: VideoDetailInterface,
  pageName: string,
): void {
  const { items: videos } = videoDetailInterface.content.value
  open('videoFullScreenPlay', { videoDetailInterface, videos, pageName })
}

/** Whether a video of the list is open, or all of them. */
export const isListPlayed = (list: object): boolean =>
  appNavigator.routes.value.some((route) => Object(route.arguments).videoDetailInterface === list)

export const goCaseDetailPage = (model: Article) => open('caseDetail', { model })

export const goWebPage = (url: string, log: { pageName?: string; pageParams?: Params } = {}) =>
  open('webView', { url, ...log })

/** Resolves with the id of the user who was picked, if one was. */
export const pickUserOf = (users: readonly UCUserInfo[]) =>
  appNavigator.pushWithObjects<ServerId>('plumo://dock/multiUser', { users })

function open(page: string, args: object): void {
  unawaited(appNavigator.pushWithObjects(`plumo://dock/${page}`, { ...args }), `opening ${page}`)
}
