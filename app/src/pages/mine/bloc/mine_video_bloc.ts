/**
 * The user's finished films of one kind, which are stored on the server. New films join the list as
 * soon as the server lists them.
 */

import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import {
  type AwaitedFilm,
  awaitedFilms,
  keepAwaitedFilms,
  withoutFilms,
} from '#app/cache/awaited_films.ts'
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
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Milliseconds between two looks for awaited films, at the beginning. */
const shortestPause = 3_000
/** Milliseconds after which a film of which the server tells nothing is no longer looked for. */
const patience = 15 * 60_000

export class MineVideoBloc extends OwnList<VideoInfo> implements VideoDetailInterface {
  currentIndex = 0
  /** The number of awaited films. */
  readonly pollingSize = new Notifier(0)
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
      if (added.sourceType === sourceType) unawaited(this.expectMore(), 'loading a new film')
    })
  }

  /** Does nothing without a login. */
  override async getNewData(): Promise<void> {
    if (!AccountManager.instance.isLogin) return this.clear()
    const isNewest = this.beginVisit()
    await super.getNewData()
    const { failure, isOldCopy } = this.content.value
    if (isNewest() && !failure && !isOldCopy) this.welcome()
    unawaited(this.follow(isNewest), 'looking for new films')
  }

  /**
   * To be called when the user comes back to the list, which another phone may have changed. Reads the
   * pages again that the user has scrolled through.
   */
  async renew(): Promise<void> {
    const { items, isLoading, noMore, isOldCopy } = this.content.value
    if (isLoading || !AccountManager.instance.isLogin) return
    if (isOldCopy || (!items.length && !noMore)) return this.getNewData()
    this.forgetRefusals()
    const isNewest = this.beginVisit()
    await this.readAgain(isNewest)
    await this.follow(isNewest)
  }

  override restart(items?: readonly VideoInfo[]): void {
    this.visits.begin()
    super.restart(items)
    this.pollingSize.value = this.awaited.length
  }

  /** The result tells whether the list is still being looked at for the same reason. */
  protected beginVisit(): () => boolean {
    this.pollingSize.value = this.awaited.length
    return this.visits.begin()
  }

  /** Looks for awaited films until they are there, less and less often. */
  protected async follow(isNewest: () => boolean): Promise<void> {
    const start = performance.now()
    while (isNewest() && this.awaited.length) {
      const pause = Math.max(shortestPause, (performance.now() - start) / 20)
      await new Promise((resolve) => setTimeout(resolve, pause))
      if (isNewest() && appState.value !== 'paused') await this.look(isNewest)
    }
  }

  protected look(isNewest: () => boolean): Promise<void> {
    return this.addNewest(isNewest)
  }

  /** Leaves the pages alone that the user has scrolled through. */
  protected async addNewest(isNewest: () => boolean): Promise<void> {
    const { data, outdatedBy } = await this.requestPage(1)
    if (!data || outdatedBy || !isNewest()) return
    this.add(data)
    const now = Date.now()
    this.awaited = this.awaited.filter(({ silentSince }) => now - (silentSince ?? now) < patience)
  }

  protected add(films: readonly VideoInfo[]): void {
    const items = this.merged(this.kept(films), this.items)
    if (items.length > this.items.length) this.items = items
    // An empty list may not have been read yet.
    if (items.length) this.welcome()
  }

  /** The films as the list has them already: with new addresses, their covers would load again. */
  private kept(films: readonly VideoInfo[]): readonly VideoInfo[] {
    const held = new Map(this.items.map((film) => [film.photoId, film]))
    return films.map((film) => held.get(film.photoId) ?? film)
  }

  protected get awaited(): readonly AwaitedFilm[] {
    return awaitedFilms(AccountManager.instance.userId, this.sourceType)
  }

  protected set awaited(films: readonly AwaitedFilm[]) {
    keepAwaitedFilms(AccountManager.instance.userId, this.sourceType, films)
    this.pollingSize.value = films.length
  }

  private async readAgain(isNewest: () => boolean): Promise<void> {
    let before: readonly VideoInfo[]
    const films: VideoInfo[] = []
    do {
      before = this.items
      films.length = 0
      const pageCount = Math.max(1, this.pageToLoad() - 1)
      for (let page = 1; page <= pageCount; page++) {
        // The first request waits for the deletions of this phone.
        const { data, outdatedBy } = await (page === 1 ? this.requestPage(1) : this.readPage(page))
        if (!data || outdatedBy || !isNewest()) return
        films.push(...data)
      }
    } while (this.items !== before)
    const items = this.merged(this.kept(films))
    const isSame = String(items.map(this.idOf)) === String(before.map(this.idOf))
    const { content } = this
    // An empty list that can load more would count as one that is still loading.
    const noMore = !items.length || (content.value.noMore && isSame)
    content.value = { ...content.value, items, noMore }
    this.welcome()
  }

  private async expectMore(): Promise<void> {
    const { items, isLoading } = this.content.value
    if (!items.length || isLoading) return this.getNewData()
    const isNewest = this.beginVisit()
    await this.addNewest(isNewest)
    await this.follow(isNewest)
  }

  /** Films that have come are no longer awaited. Those above the former first one are new. */
  private welcome(films = this.items): void {
    const { awaited } = this
    if (!awaited.length) return
    const ids = films.map(({ photoId }) => String(photoId))
    const first = awaited.find(({ formerFirst }) => formerFirst !== undefined)?.formerFirst
    const newCount = first === '' ? ids.length : ids.indexOf(first ?? '')
    const isAwaited = (id: string) => awaited.some((film) => film.id === id)
    const come = ids.filter((id, place) => place < newCount || isAwaited(id))
    this.awaited = withoutFilms(awaited, come).map((film) =>
      film.id === null ? { ...film, formerFirst: ids[0] ?? '' } : film,
    )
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
    // After a restart, the copy alone tells which films there were before an order.
    const takeCopy = (copy: readonly VideoInfo[]) => {
      this.welcome(copy)
      onCopy?.(copy)
    }
    return HttpService.requestMyVideos(page, this.sourceType, {
      userId,
      onCopy: onCopy && takeCopy,
    })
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
