/** The user's finished films of one kind, which are stored on the server. */

import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { playablePath } from '#app/cache/own_films.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { FilmAddedEvent } from '#app/events/film_added_event.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import { OwnList } from '#app/pages/mine/bloc/own_list.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { OnCopy } from '#app/service/network/server_call.ts'
import type { VideoDetailInterface } from '#app/service/video_player/interface/video_detail_interface.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export class MineVideoBloc extends OwnList<VideoInfo> implements VideoDetailInterface {
  currentIndex = 0

  /** Made from a template (1), with one click (2) or edited (3). */
  constructor(private readonly sourceType: number) {
    super()
    let owner = AccountManager.instance.userId
    AuthenticationBloc.instance.session.listen(({ state }) => {
      const { userId } = AccountManager.instance
      if (state === 'unauthenticated' || (owner && owner !== userId)) this.clear()
      owner = userId
    })
    eventBus.on(FilmAddedEvent).subscribe((added) => {
      if (added.sourceType === sourceType) unawaited(this.addNewest(), 'loading a new film')
    })
  }

  /** Does nothing without a login. */
  override async getNewData(): Promise<void> {
    if (AccountManager.instance.isLogin) await super.getNewData()
    else this.clear()
  }

  /** Leaves the pages alone that the user has scrolled through. */
  private async addNewest(): Promise<void> {
    const { items, isLoading } = this.content.value
    if (!items.length || isLoading) return this.getNewData()
    const { userId } = AccountManager.instance
    const { data } = await this.requestPage(1)
    if (data && userId === AccountManager.instance.userId) {
      this.items = this.merged(data, this.items)
    }
  }

  updateCurrentPlayIndex(index: number): void {
    this.currentIndex = index
  }

  /** Finds a film without an address on an iPhone, and resolves with both. */
  async findAddress(video: VideoInfo): Promise<VideoInfo> {
    const mvUrl = await playablePath(video)
    this.items = this.items.map((item) =>
      item.photoId === video.photoId ? { ...item, mvUrl } : item,
    )
    return { ...video, mvUrl }
  }

  protected override idOf({ photoId }: VideoInfo) {
    return photoId
  }

  protected override async deleteForGood({ photoId }: VideoInfo) {
    const answer = await HttpService.mircoDeleteVideo(String(photoId))
    // Replaces the stored copy of the first page, from which the next start would restore the film.
    if (!answer.failure) unawaited(this.readPage(1), 'renewing the copy of a list')
    return answer
  }

  protected override readPage(page: number, onCopy?: OnCopy<readonly VideoInfo[]>) {
    const { userId } = AccountManager.instance
    return HttpService.requestMyVideos(page, this.sourceType, { userId, onCopy })
  }

  /**
   * New and deleted films shift the server's pages: the length of the list tells the first one that
   * may hold the next film. That is in a later one if the list lacks films that cannot be read.
   */
  protected override async readNextPage(page: number) {
    const first = Math.floor(this.items.length / HttpService.myVideosPageSize) + 1
    const last = Math.max(first, page)
    for (let next = this.hasDeleted ? first : last; ; next++) {
      const answer = await this.readPage(next)
      const hasNew = this.merged(this.items, answer.data ?? []).length > this.items.length
      if (answer.failure || hasNew || next === last) return answer
    }
  }
}
