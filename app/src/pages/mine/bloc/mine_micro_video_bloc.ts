/**
 * The user's one-click films. Those that are still being rendered join the list when they are done.
 */

import { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { Answer } from '#app/service/network/server_call.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

type Rendering =
  Awaited<ReturnType<typeof HttpService.pollingMircoVideos>> extends Answer<infer T> ? T : never

/**
 * The number of polls at the short interval. Most films are done by then; the rest is polled less
 * often.
 */
const quickPolls = 20
const pollInterval = 3_000
const slowPollInterval = 30_000

export class MineMicroVideoBloc extends MineVideoBloc {
  /** The number of films that are still being rendered. */
  readonly pollingSize = new Notifier(0)
  private unfinishedIds: readonly string[] = []
  private readonly visits = new LatestRequest()

  constructor() {
    super(2)
  }

  override async getNewData(): Promise<void> {
    if (!AccountManager.instance.isLogin) return this.clear()
    const isNewest = this.visits.begin()
    // Requested before the list, so that a film that finishes in between is in one of the answers.
    const rendering = HttpService.pollingMircoVideos()
    const count = rendering.then(({ data }) => {
      if (data && isNewest()) this.expect(data.unfinishedIds)
    })
    unawaited(count, 'counting the films that are being rendered')
    await super.getNewData()
    unawaited(this.poll(isNewest, rendering), 'following the films that are being rendered')
  }

  override restart(): void {
    this.visits.begin()
    this.expect([])
    super.restart()
  }

  private async poll(isNewest: () => boolean, first: Promise<Answer<Rendering>>): Promise<void> {
    let answer = await first
    for (let polls = 0; isNewest(); polls++) {
      if (answer.data) this.apply(answer.data)
      const isQuick = polls < quickPolls
      if (!this.pollingSize.value && (answer.data || !isQuick)) return
      await new Promise((resolve) => setTimeout(resolve, isQuick ? pollInterval : slowPollInterval))
      if (isNewest()) answer = await HttpService.pollingMircoVideos(this.unfinishedIds)
    }
  }

  private apply({ finished, unfinishedIds }: Rendering): void {
    this.expect(unfinishedIds)
    this.items = this.merged(finished, this.items)
  }

  private expect(unfinishedIds: readonly string[]): void {
    this.unfinishedIds = unfinishedIds
    this.pollingSize.value = unfinishedIds.length
  }
}
