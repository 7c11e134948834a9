/** Unlocks a template by a share, and downloads it to the phone. */

import type { Subscription } from 'rxjs'
import { mvResourceChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { ResourceService } from '#app/grpcx_init/vela_services/host_reports.ts'
import type { MvInfo } from '#app/model/mv_info.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { failureOf } from '#platform/media_failure.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import type { OnResourceStatusChangedRequest } from '#proto/gen/template_resource_pb.js'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export type TemplateState =
  | { readonly kind: 'locked' }
  | { readonly kind: 'unlocked' }
  | { readonly kind: 'fetching'; readonly progress: number }

/** The result of a call to `get`. */
type TemplateOutcome =
  | { readonly path: string }
  /** The user has shared the template, or has refused to. */
  | 'unlocked'
  | 'refused'
  | { readonly failure: MediaFailure }
  /** The page has gone on to another template, or an earlier call is still running. */
  | 'givenUp'

const sharedKey = ({ id }: MvInfo) => `share_mv_id_${id}`

export class TemplateResource {
  readonly state: Notifier<TemplateState>
  private isBusy = false
  private isDisposed = false
  private giveUp = () => {}

  constructor(readonly template: MvInfo) {
    const isShared = SpUtil.getString(sharedKey(template)) !== null
    this.state = new Notifier<TemplateState>(isShared ? { kind: 'unlocked' } : { kind: 'locked' })
  }

  /**
   * Unlocks a locked template, or else finds or downloads it. Rejects if the phone does not answer.
   */
  async get(onFetchStart: () => void): Promise<TemplateOutcome> {
    if (this.isBusy) return 'givenUp'
    this.isBusy = true
    try {
      if (this.state.value.kind === 'locked') return await this.unlock()
      const { exists, path } = await mvResourceChannelApi.getResPath({ fileInfo: this.file })
      if (this.isDisposed) return 'givenUp'
      if (exists) return { path }
      onFetchStart()
      return await this.fetch()
    } finally {
      this.isBusy = false
    }
  }

  /** Stops following a running download, which the phone still finishes. */
  dispose(): void {
    this.isDisposed = true
    this.giveUp()
  }

  private async unlock(): Promise<TemplateOutcome> {
    const { id } = this.template
    const { value } = await mvResourceChannelApi.shareUnlock({ mvId: id })
    if (!value) return 'refused'
    this.state.value = { kind: 'unlocked' }
    // Not awaited: while this call runs, the next tap would be ignored.
    unawaited(SpUtil.putString(sharedKey(this.template), id), 'keeping a template unlocked')
    return 'unlocked'
  }

  private async fetch(): Promise<TemplateOutcome> {
    this.state.value = { kind: 'fetching', progress: 0 }
    let reports: Subscription | undefined
    const outcome = await new Promise<TemplateOutcome>((resolve) => {
      this.giveUp = () => resolve('givenUp')
      if (this.isDisposed) this.giveUp()
      reports = ResourceService.onResourceStatusChanged.subscribe((report) => {
        if (!this.isAbout(report)) return
        const {
          error,
          failure = MediaFailure.UNKNOWN,
          filePath,
          downloadSize = 0n,
          totalSize = 0n,
        } = report.status ?? {}
        if (error) resolve({ failure })
        else if (filePath) resolve({ path: filePath })
        else if (totalSize > 0n) {
          const progress = Math.min(1, Number(downloadSize) / Number(totalSize))
          this.state.value = { kind: 'fetching', progress }
        }
      })
      mvResourceChannelApi
        .unzip({ fileInfo: this.file })
        .catch((error) => resolve({ failure: failureOf(error) }))
    })
    reports?.unsubscribe()
    this.state.value = { kind: 'unlocked' }
    return outcome
  }

  private get file() {
    const { hash, url, ext } = this.template.zip ?? {}
    return { hash: hash ?? '', url: url ?? '', ext: ext ?? '' }
  }

  /** Whether a report is about this template: the phone may be downloading another one, too. */
  private isAbout({ fileInfo }: OnResourceStatusChangedRequest): boolean {
    const { hash, url } = this.file
    // A phone may name only one of them.
    return (fileInfo?.hash || hash) === hash && (fileInfo?.url || url) === url
  }
}
