/** Adds an uploaded film to the user's films on the server: once, even if a reply is lost. */

import { type AwaitedFilm, awaitedFilms } from '#app/cache/awaited_films.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { type Answer, type ServerFailure, serverFault } from '#app/service/network/server_call.ts'

/** How often the server is asked while it may have added the film, and the milliseconds between. */
const kMostRequests = 3
const kPause = 2000

interface AddedFilm {
  readonly videoId: string | null
}

export class FilmRegistration {
  private readonly owner = AccountManager.instance.userId
  private filmsBefore: ReturnType<FilmRegistration['newestFilms']> | undefined
  /** Earlier films that the server does not list yet. */
  private awaitedBefore: readonly AwaitedFilm[] = []
  /** The token of an upload that the server may have added, though no reply has said so. */
  private tokenInDoubt: string | undefined

  /** For films made from a template (1) or edited (3). */
  constructor(private readonly sourceType: number) {}

  /** Notes which films there are. To be called before the new one is uploaded. */
  begin(): void {
    this.filmsBefore = this.newestFilms()
    this.awaitedBefore = awaitedFilms(this.owner, this.sourceType)
  }

  /**
   * Once a reply was lost, the film may be there. By its token a server recognises it, but may then
   * refuse it; and it cannot recognise a film that was uploaded anew. The user's list tells.
   */
  async add(token: string): Promise<Answer<AddedFilm>> {
    // The last moment for that list, without which a lost reply would leave the film unfound.
    if (this.tokenInDoubt === undefined && (await this.filmsBefore)?.failure) {
      this.begin()
      await this.filmsBefore
    }
    const isUploadedAnew = this.tokenInDoubt !== undefined && this.tokenInDoubt !== token
    const earlier = isUploadedAnew && (await this.findAdded())
    if (earlier) return earlier
    for (let request = 1; ; request++) {
      const { data, failure = serverFault } = await HttpService.uploadVideo(this.sourceType, token)
      if (data?.produceStatus === 1 || data?.produceStatus === 2) return { data }
      if (!data && isReplyLost(failure)) this.tokenInDoubt = token
      if (this.tokenInDoubt === undefined) return { failure }
      const found = request > 1 && (await this.findAdded())
      if (found) return found
      if (request === kMostRequests) return { failure }
      await new Promise((resolve) => setTimeout(resolve, kPause))
      if (!this.isOwnerHere) return { failure }
    }
  }

  /** Undefined if the list does not show the film, or not yet. */
  private async findAdded(): Promise<Answer<AddedFilm> | undefined> {
    const before = await this.filmsBefore
    const { data: films, failure } = await this.newestFilms()
    if (failure) return { failure }
    if (!this.isOwnerHere) return { failure: serverFault }
    const id = films[0]?.photoId
    const isNew = id && before?.data?.every(({ photoId }) => photoId !== id)
    const isEarlier = this.awaitedBefore.some((film) => film.id === String(id))
    return isNew && !isEarlier ? { data: { videoId: String(id) } } : undefined
  }

  private get isOwnerHere() {
    return AccountManager.instance.userId === this.owner
  }

  private newestFilms() {
    return HttpService.requestMyVideos(1, this.sourceType, { userId: this.owner })
  }
}

/** Whether the server may have done what it was asked, though it has not said so. */
const isReplyLost = ({ refusal, offline, isReplyLost = false }: ServerFailure) =>
  offline ? isReplyLost : !refusal
