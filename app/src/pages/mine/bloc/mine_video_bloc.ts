/** The user's finished films of one kind, as the server has them. */

import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { PagedList } from '#app/blocs/paged_list.ts'
import { loadFromAlbum } from '#app/cache/own_films.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { VideoInfo } from '#app/model/video_info.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { OnCopy } from '#app/service/network/server_call.ts'
import type { VideoDetailInterface } from '#app/service/video_player/interface/video_detail_interface.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export class MineVideoBloc extends PagedList<VideoInfo> implements VideoDetailInterface {
  currentIndex = 0

  /** Made from a template (1), with one click (2) or edited (3). */
  constructor(private readonly sourceType: number) {
    super()
    AuthenticationBloc.instance.session.listen(({ state }) => {
      if (state === 'unauthenticated') this.clear()
    })
  }

  /** Nobody who is not logged in has any. */
  override async getNewData(): Promise<void> {
    if (AccountManager.instance.isLogin) await super.getNewData()
    else this.clear()
  }

  updateCurrentPlayIndex(index: number): void {
    this.currentIndex = index
  }

  /** An iPhone plays a film from its album for which the server has no address. */
  async findAddress(video: VideoInfo): Promise<void> {
    const mvUrl = await loadFromAlbum(video)
    this.items = this.items.map((item) =>
      item.photoId === video.photoId ? { ...item, mvUrl } : item,
    )
  }

  /** Takes the film out of the list at once, and puts it back if the server does not delete it. */
  deleteVideo(video: VideoInfo): void {
    unawaited(this.delete(video), 'deleting a film')
  }

  private async delete(video: VideoInfo): Promise<void> {
    const owner = AccountManager.instance.userId
    const place = this.items.findIndex(({ photoId }) => photoId === video.photoId)
    this.items = this.items.filter(({ photoId }) => photoId !== video.photoId)
    const { failure } = await HttpService.mircoDeleteVideo(String(video.photoId))
    if (!failure) return
    showQToast(failure.message || '删除失败')
    if (place < 0 || owner !== AccountManager.instance.userId) return
    this.items = withNew(this.items.slice(0, place), [video], this.items.slice(place))
  }

  protected override requestPage(page: number, onCopy?: OnCopy<readonly VideoInfo[]>) {
    const { userId } = AccountManager.instance
    return HttpService.requestMyVideos(page, this.sourceType, { userId, onCopy })
  }

  /** Films that come and go move the server's pages: the list goes on from its own length. */
  protected override pageToLoad(): number {
    return Math.floor(this.items.length / HttpService.myVideosPageSize) + 1
  }

  protected override joined(before: readonly VideoInfo[], page: readonly VideoInfo[]) {
    return withNew(before, page)
  }
}

/** One list of them all, without those that an earlier list has. */
export function withNew(...lists: readonly (readonly VideoInfo[])[]): readonly VideoInfo[] {
  const videos = new Map<number | null, VideoInfo>()
  for (const video of lists.flat()) {
    if (!videos.has(video.photoId)) videos.set(video.photoId, video)
  }
  return [...videos.values()]
}
