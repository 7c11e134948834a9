/**
 * The user's one-click films. Those that are still being rendered join the list when they are done.
 */

import { withoutFilms } from '#app/cache/awaited_films.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'
import * as HttpService from '#app/service/network/http_service.ts'

export class MineMicroVideoBloc extends MineVideoBloc {
  /** The finished films that the first poll of a visit has told of. */
  private finished: Promise<readonly VideoInfo[]> = Promise.resolve([])

  constructor() {
    super(2)
  }

  /** Polls before the list is requested: a film that finishes in between is in one of the answers. */
  protected override beginVisit(): () => boolean {
    const isNewest = super.beginVisit()
    this.finished = this.poll(isNewest)
    return isNewest
  }

  protected override async follow(isNewest: () => boolean): Promise<void> {
    const finished = await this.finished
    if (isNewest()) this.add(finished)
    await super.follow(isNewest)
  }

  protected override async look(isNewest: () => boolean): Promise<void> {
    const finished = await this.poll(isNewest)
    if (!isNewest()) return
    this.add(finished)
    // A film may be in the list before the server has named it.
    const isSilent = this.awaited.some(({ silentSince }) => silentSince !== null)
    if (isSilent) await this.addNewest(isNewest)
  }

  /** Resolves with those of the awaited films that are finished. */
  private async poll(isNewest: () => boolean): Promise<readonly VideoInfo[]> {
    const ids = this.awaited.flatMap(({ id }) => id ?? [])
    const { data } = await HttpService.pollingMircoVideos(ids)
    if (!data || !isNewest()) return []
    const now = Date.now()
    const listed = new Set(this.items.map(({ photoId }) => String(photoId)))
    const rendering = data.unfinishedIds.filter((id) => !listed.has(id))
    this.awaited = [
      ...rendering.map((id) => ({ id, silentSince: null })),
      // A film leaves the server's list of unfinished ones some time before it is told to be finished.
      ...withoutFilms(this.awaited, rendering).map((film) => ({
        ...film,
        silentSince: film.silentSince ?? now,
      })),
    ]
    return data.finished
  }
}
