/** Uploads the picks for one-click films, and orders the films. */

import { awaitFilms, doubtOrder, forgetFilms } from '#app/cache/awaited_films.ts'
import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as MicroMovieNetService from '#app/service/network/micro_movie_net_service.ts'
import { type Answer, type ServerFailure, serverFault } from '#app/service/network/server_call.ts'
import { reasonText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { type CompleteInfo, PlumoPellam } from '#packages/plumo_pellam/index.ts'
import { files } from '#platform/files.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import type { Media } from '#proto/gen/media_pb.js'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The state begins as `uploading` and leaves it for one of the other three. `percent` runs from 0
 * to 100, and 100 still counts as uploading until the server has registered the files.
 */
type UploadState =
  | { readonly kind: 'uploading'; readonly percent: number }
  /** All files are on the server, which knows them by these ids. */
  | { readonly kind: 'prepared'; readonly resourceIds: readonly string[] }
  /** `reason` is a text for the user. */
  | { readonly kind: 'failed'; readonly reason: string }
  | { readonly kind: 'cancelled' }

/** The type of photos among the picks. */
const photo = 0

/**
 * The upload starts in the constructor and cannot be restarted, so a retry needs a new object. It
 * goes through `start`, `finish` for the single files and `register`. Each of these checks
 * `isUploading` after a wait or at the start of a callback, so that late answers cannot change a
 * settled state. Only `cancel` may still replace `prepared` or `failed`.
 */
export class MicroMovieUpload {
  readonly state = new Notifier<UploadState>({ kind: 'uploading', percent: 0 })
  /**
   * The uploaded share of each file, from 0 to 1, by its index in `media`.
   */
  private readonly progress: number[]
  /**
   * A set, so that a file reported twice counts once.
   */
  private readonly arrived = new Set<number>()
  private sizes: readonly number[] = []
  private tokens: readonly string[] = []
  private bridge: PlumoPellam | null = null

  constructor(private readonly media: readonly Media[]) {
    this.progress = media.map(() => 0)
    unawaited(this.start(), 'uploading for one-click films')
  }

  /** Cancels the upload. Late answers are ignored. */
  cancel(): void {
    if (this.state.value.kind === 'cancelled') return
    // Set before the bridge is told, so that callbacks during the cancelling are ignored. Without
    // a bridge, `start` is still waiting and will stop at its own check.
    this.state.value = { kind: 'cancelled' }
    if (this.bridge) unawaited(this.bridge.cancel(), 'cancelling an upload')
  }

  /** Orders the films: 9:16 with `isTall`, else 16:9. */
  async produce(expectNum: number, isTall: boolean): Promise<Answer<void> | null> {
    if (this.state.value.kind !== 'prepared') return null
    const { resourceIds } = this.state.value
    // The order numbers the types differently from the picks: a photo, 0 among the picks, is sent
    // as 2, and the rest as 1.
    const types = this.media.map(({ type }) => (type === photo ? 2 : 1))
    const format = isTall ? 2 : 1
    const { userId } = AccountManager.instance
    // The server may name the films before it replies, and the reply may be lost.
    awaitFilms(userId, 2, [null])
    const answer = await MicroMovieNetService.produce({ resourceIds, types, expectNum, format })
    // A lost reply leaves open whether the films are being made, so the order is marked as
    // doubtful. Any other failure takes back the entry made above.
    if (answer.failure?.isReplyLost) doubtOrder(userId, 2)
    else if (answer.failure) forgetFilms(userId, 2, [null])
    return answer
  }

  private async start(): Promise<void> {
    const [places, isWhole] = await Promise.all([
      MicroMovieNetService.requestTokenAndPointList(this.media.length),
      this.measure(),
    ])
    // The upload may have been cancelled during the wait, and no bridge must be made then.
    if (!this.isUploading) return
    if (!isWhole) return this.fail('a file has gone', reasonText(MediaFailure.GONE))
    if (places.failure) return this.refuse(places.failure)
    if (places.data.length < this.media.length) {
      this.fail('the server has too few places', serverFault.message)
      return
    }
    // The server may grant more places than asked for. The surplus tokens are dropped, since
    // `register` sends all that are kept here.
    this.tokens = places.data.slice(0, this.media.length).map(({ token }) => token)
    this.bridge = new PlumoPellam({
      onProgress: (index, progress) => this.update(index, progress),
      onCompleteSuccess: (index, info) => this.finish(index, info),
    })
    try {
      await this.bridge.uploadByConfig(
        this.media.map(({ path, type }, index) => ({ path, type, ...places.data[index] })),
      )
    } catch (error) {
      this.fail(String(error))
    }
  }

  /** Reads the sizes of the files. Resolves with false if one of them is missing. */
  private async measure(): Promise<boolean> {
    const infos = await Promise.all(
      this.media.map(({ path }) => files.info(path).catch(() => undefined)),
    )
    // Null stands for a missing file. A size that could not be read is undefined instead: it
    // counts as 0 and does not stop the upload.
    this.sizes = infos.map((info) => info?.size ?? 0)
    return !infos.includes(null)
  }

  private update(index: number, progress: number): void {
    if (!this.isUploading) return
    this.progress[index] = progress
    const total = this.sizes.reduce((sum, size) => sum + size, 0)
    // Weighs the files by size and cuts each share down to a whole number. With sizes of 300 and
    // 100 and progress of 0.5 and 1, that gives 37 + 25 = 62. If all sizes are 0, dividing by 1
    // avoids NaN.
    const percent = this.sizes.reduce((sum, size, file) => {
      return sum + Math.trunc((size * (this.progress[file] ?? 0) * 100) / (total || 1))
    }, 0)
    this.state.value = { kind: 'uploading', percent }
  }

  private finish(index: number, { status, message }: CompleteInfo): void {
    if (!this.isUploading) return
    if (status !== 'Success') {
      this.fail(message)
      return
    }
    this.update(index, 1)
    this.arrived.add(index)
    if (this.arrived.size === this.media.length) {
      // The cut shares may add up to less than 100: three equal files give 33 each, so 99.
      this.state.value = { kind: 'uploading', percent: 100 }
      unawaited(this.register(), 'registering uploads')
    }
  }

  private async register(): Promise<void> {
    const { data, failure } = await MicroMovieNetService.generateResource(this.tokens)
    if (!this.isUploading) return
    if (failure) this.refuse(failure)
    else if (data.length < this.media.length) {
      this.fail('the server has not taken over all files', serverFault.message)
    } else this.state.value = { kind: 'prepared', resourceIds: data }
  }

  private get isUploading(): boolean {
    return this.state.value.kind === 'uploading'
  }

  /**
   * Shows the user the server's own message. When offline, passing undefined lets the default text
   * of `fail` take effect.
   */
  private refuse({ message, offline }: ServerFailure): void {
    this.fail(message, offline ? undefined : message)
  }

  /**
   * `reason` goes to the logs, `userText` to the user. The first failure wins: its state makes
   * later ones return early, so an upload is reported once.
   */
  private fail(reason: string, userText = '网络异常，请重试'): void {
    if (!this.isUploading) return
    QLog.e(`the upload for one-click films has failed: ${reason}`)
    const message = `mrico moview upload failed is ${reason}`
    addProduceExceptionLog('MicroMovieBloc', 'uploadSelectedFiles', message)
    this.state.value = { kind: 'failed', reason: userText }
    if (this.bridge) unawaited(this.bridge.cancel(), 'cancelling an upload')
  }
}
