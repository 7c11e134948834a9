/**
 * The user's finished films of one kind, which are stored on the server. New films join the list as
 * soon as the server lists them.
 */

import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { awaitedFilms, forgetFilms } from '#app/cache/awaited_films.ts'
import { playablePath } from '#app/cache/own_films.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { FilmAddedEvent } from '#app/events/film_added_event.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import { OwnList } from '#app/pages/mine/bloc/own_list.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { OnCopy } from '#app/service/network/server_call.ts'
import type { VideoDetailInterface } from '#app/service/video_player/interface/video_detail_interface.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Milliseconds between two looks for awaited films: at the beginning, and after some minutes. */
const shortestPause = 3_000
const longestPause = 15_000

export class MineVideoBloc extends OwnList<VideoInfo> implements VideoDetailInterface {
  currentIndex = 0
  private readonly visits = new LatestRequest()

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
      if (added.sourceType === sourceType && AccountManager.instance.isLogin) this.beginVisit()
    })
  }

  /** Does nothing without a login. */
  override async getNewData(): Promise<void> {
    if (!AccountManager.instance.isLogin) return this.clear()
    this.beginVisit()
    await super.getNewData()
  }

  /** Reads the pages again that the user has scrolled through: another phone may have changed them. */
  override async renew(): Promise<void> {
    const { items, isLoading, noMore, isOldCopy } = this.content.value
    if (isLoading || !AccountManager.instance.isLogin) return
    if (isOldCopy || (!items.length && !noMore)) return this.getNewData()
    this.forgetRefusals()
    await this.readAgain(this.beginVisit())
  }

  override restart(items?: readonly VideoInfo[]): void {
    this.visits.begin()
    super.restart(items)
  }

  override deleteVideo(film: VideoInfo): void {
    forgetFilms(AccountManager.instance.userId, this.sourceType, [String(film.photoId)])
    super.deleteVideo(film)
  }

  private beginVisit(): () => boolean {
    const isNewest = this.visits.begin()
    unawaited(this.follow(isNewest), 'looking for new films')
    return isNewest
  }

  /** Looks for awaited films until the server lists them, less and less often. */
  private async follow(isNewest: () => boolean): Promise<void> {
    const start = performance.now()
    for (let look = 0; isNewest(); look++) {
      if (appState.value !== 'paused') await this.look(look, isNewest)
      if (!this.awaited.length) return
      const pause = Math.max(shortestPause, (performance.now() - start) / 10)
      await new Promise((resolve) => setTimeout(resolve, Math.min(pause, longestPause)))
    }
  }

  /** Look 0 has nothing to do: a visit reads the list itself, and a new film is not in it yet. */
  protected async look(look: number, isNewest: () => boolean): Promise<void> {
    if (look > 0) await this.addNewest(isNewest)
  }

  /** Leaves the pages alone that the user has scrolled through. */
  protected async addNewest(isNewest: () => boolean): Promise<void> {
    const { data, outdatedBy } = await this.requestPage(1)
    // A page that is still loading may be older, and would take the new films away again.
    if (!data || outdatedBy || !isNewest() || this.content.value.isLoading) return
    this.add(this.withEarly(data))
  }

  protected add(films: readonly VideoInfo[]): void {
    const items = this.merged(this.kept(films), this.items)
    if (items.length > this.items.length) this.items = items
  }

  /** The films as the list has them already: with new addresses, their covers would load again. */
  private kept(films: readonly VideoInfo[]): readonly VideoInfo[] {
    const held = new Map(this.items.map((film) => [film.photoId, film]))
    return films.map((film) => held.get(film.photoId) ?? film)
  }

  protected get awaited() {
    return awaitedFilms(AccountManager.instance.userId, this.sourceType)
  }

  protected override joined(before: readonly VideoInfo[], page: readonly VideoInfo[]) {
    return this.merged(before, this.withEarly(page))
  }

  /**
   * Ends the wait for films that the server lists. Those of which only a poll has told keep their place
   * above them or below, where a later page has them.
   */
  private withEarly(listed: readonly VideoInfo[]): readonly VideoInfo[] {
    const ids = listed.map(({ photoId }) => String(photoId))
    forgetFilms(AccountManager.instance.userId, this.sourceType, ids)
    const awaited = this.awaited.map(({ id }) => id)
    const isEarly = ({ photoId }: VideoInfo) => awaited.includes(String(photoId))
    const place = this.items.findIndex(({ photoId }) => ids.includes(String(photoId)))
    const above = place < 0 ? this.items : this.items.slice(0, place)
    return [...above.filter(isEarly), ...listed, ...this.items.filter(isEarly)]
  }

  private async readAgain(isNewest: () => boolean): Promise<void> {
    let before: readonly VideoInfo[]
    const films: VideoInfo[] = []
    do {
      before = this.items
      films.length = 0
      // The awaited films may reach beyond the first page, as may those of an order without names.
      const newPages = Math.ceil(this.awaited.length / HttpService.myVideosPageSize)
      const pageCount = Math.max(1 + newPages, this.pageToLoad() - 1)
      for (let page = 1; page <= pageCount; page++) {
        // The first request waits for the deletions of this phone.
        const { data, outdatedBy } = await (page === 1 ? this.requestPage(1) : this.readPage(page))
        if (!data || outdatedBy || !isNewest()) return
        films.push(...data)
      }
    } while (this.items !== before)
    const items = this.merged(this.withEarly(this.kept(films)))
    const isSame = String(items.map(this.idOf)) === String(before.map(this.idOf))
    const { content } = this
    // An empty list that can load more would count as one that is still loading.
    const noMore = !items.length || (content.value.noMore && isSame)
    content.value = { ...content.value, items, noMore }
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

  override idOf({ photoId }: VideoInfo) {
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
