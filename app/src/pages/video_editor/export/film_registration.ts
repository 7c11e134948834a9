/** Adds an uploaded film to the user's films on the server: once, even if a reply is lost. */

import { awaitedFilms } from '#app/cache/awaited_films.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { type Answer, serverFault } from '#app/service/network/server_call.ts'

/**
 * How often the server is asked while it may have added the film, and the milliseconds between. One
 * that refuses to add it again may list it late.
 */
const kMostRequests = { unanswered: 3, refused: 20 }
const kPause = 2000

/** The ids of the films that this phone has added, or is adding. None of them is another lost one. */
const ownFilms: Promise<string | null | undefined>[] = []

interface AddedFilm {
  readonly videoId: string | null
}

export class FilmRegistration {
  private readonly owner = AccountManager.instance.userId
  private filmsBefore: ReturnType<FilmRegistration['newestFilms']> | undefined
  /** Whether the server may have added the film, though no reply has said so. */
  private isInDoubt = false

  /** For films made from a template (1) or edited (3). */
  constructor(private readonly sourceType: number) {}

  /** Notes which films there are, for the case that a reply is lost. To be called before the upload. */
  begin(): void {
    ownFilms.push(...awaitedFilms(this.owner, this.sourceType).map(async ({ id }) => id))
    this.filmsBefore = this.newestFilms()
  }

  /** An upload can be added later unless the server itself has refused it. */
  async add(token: string): Promise<Answer<AddedFilm> & { readonly isRefused?: boolean }> {
    // The last moment for that list, for which nobody waits unless a reply is lost.
    if (!this.isInDoubt) {
      this.filmsBefore = this.filmsBefore?.then((it) =>
        it.failure || it.outdatedBy ? this.newestFilms() : it,
      )
    }
    for (let request = 1; ; request++) {
      const reply = HttpService.uploadVideo(this.sourceType, token)
      ownFilms.push(reply.then(({ data }) => data?.videoId))
      const { data, failure = serverFault } = await reply
      if (data?.produceStatus === 1 || data?.produceStatus === 2) return { data }
      // Gateways and the login pages of Wi-Fis give no result.
      const isRefused = Boolean(data) || failure.refusal?.map?.result !== undefined
      if (!isRefused && (!failure.offline || failure.isReplyLost)) this.isInDoubt = true
      const found = isRefused && this.isInDoubt && (await this.findAdded())
      if (found) return found
      const most = isRefused ? kMostRequests.refused : kMostRequests.unanswered
      if (!this.isInDoubt || request >= most) return { failure, isRefused }
      await new Promise((resolve) => setTimeout(resolve, kPause))
      if (!this.isOwnerHere) return { failure, isRefused }
    }
  }

  /** Undefined if the list does not show the film, or not yet. */
  private async findAdded(): Promise<Answer<AddedFilm> | undefined> {
    const { data: films, failure } = await this.newestFilms()
    if (failure) return { failure }
    const before = (await this.filmsBefore)?.data ?? films
    const own = await Promise.all(ownFilms)
    const newest = films.find(({ photoId }) => !own.includes(String(photoId)))
    if (!newest || before.some(({ photoId }) => photoId === newest.photoId)) return undefined
    const videoId = String(newest.photoId)
    ownFilms.push(Promise.resolve(videoId))
    return { data: { videoId } }
  }

  private async newestFilms() {
    const { sourceType, owner: userId } = this
    const answer = await HttpService.requestMyVideos(1, sourceType, { userId })
    return this.isOwnerHere ? answer : { failure: serverFault }
  }

  private get isOwnerHere() {
    return AccountManager.instance.userId === this.owner
  }
}
