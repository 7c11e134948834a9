/**
 * The user's one-click films. Those that are still being rendered join the list when they are done.
 */

import { type AwaitedFilm, noteFilms } from '#app/cache/awaited_films.ts'
import { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const sourceType = 2
/** Milliseconds between the last poll that names a film as unfinished and its end, at most. */
const longestSilence = 20_000

export class MineMicroVideoBloc extends MineVideoBloc {
  /** The number of films that are being rendered. */
  readonly pollingSize = new Notifier(0)
  private polledAt = Date.now()

  constructor() {
    super(sourceType)
    this.content.listen(() => this.count())
  }

  /**
   * Every third look also reads the list, which may have a film that no poll has named. A slow list
   * does not delay the next poll.
   */
  protected override look(look: number, isNewest: () => boolean): Promise<void> {
    if (look % 3 === 2) unawaited(this.addNewest(isNewest), 'looking for films without a name')
    return this.poll(isNewest)
  }

  private async poll(isNewest: () => boolean): Promise<void> {
    const ids = this.missing.flatMap(({ id }) => id ?? [])
    const { data } = await HttpService.pollingMircoVideos(ids)
    if (data && isNewest()) {
      this.polledAt = Date.now()
      this.add(data.finished)
      const unfinished = data.unfinishedIds.filter((id) => !this.has(id))
      noteFilms(AccountManager.instance.userId, sourceType, unfinished)
    }
    // Also without an answer: films may have been given up meanwhile.
    this.count()
  }

  /** While no poll is answered, as in a hidden app, the films count as they did. */
  private count(): void {
    const since = this.polledAt - longestSilence
    this.pollingSize.value = this.missing.filter(({ namedAt }) => namedAt > since).length
  }

  /**
   * Awaited films of which no poll has told that they are finished. An order counts as one until its
   * films are named, unless it may not have reached the server: the user looks here whether it has.
   */
  private get missing(): readonly AwaitedFilm[] {
    return this.awaited.filter(({ id, isDoubtful }) => (id ? !this.has(id) : !isDoubtful))
  }

  private has(id: string): boolean {
    return this.items.some(({ photoId }) => String(photoId) === id)
  }
}
