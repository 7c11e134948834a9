/**
 * The data of one row for week and month. Both are loaded at once, and kept as long as the page.
 */

import type { AnalyseDetailDateSwitchType } from '#app/pages/analyze/detail/base/analyse_detail_date_switch.tsx'
import type { Answer, ServerFailure } from '#app/service/network/server_call.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'

/**
 * Both periods lie in one record, which is replaced as a whole when either of them changes.
 */
type PeriodAnswers<T> = Readonly<Record<AnalyseDetailDateSwitchType, Answer<T> | null>>

export class AnalyseDetailChartRowDataManager<T> {
  /** Null while a request is running. */
  readonly answers = new Notifier<PeriodAnswers<T>>({ week: null, month: null })
  /**
   * One for each period, so that asking for the week again does not make a running request for the
   * month outdated.
   */
  private readonly requests = { week: new LatestRequest(), month: new LatestRequest() }

  constructor(
    private readonly photoId: ServerId,
    private readonly fetcher: (
      photoId: ServerId,
      period: AnalyseDetailDateSwitchType,
    ) => Promise<Answer<T>>,
  ) {}

  async loadInitialData(): Promise<void> {
    await Promise.all([this.preLoadData('week'), this.preLoadData('month')])
  }

  async preLoadData(period: AnalyseDetailDateSwitchType): Promise<ServerFailure | null> {
    // Must come before the request starts. If the same period is asked for again meanwhile, the
    // older call drops its answer and returns null, even if that answer was a failure.
    const isNewest = this.requests[period].begin()
    this.answers.value = { ...this.answers.value, [period]: null }
    const answer = await this.fetcher(this.photoId, period)
    if (!isNewest()) return null
    // Reads the record again after the wait, since the other period may have got its answer in the
    // meantime.
    this.answers.value = { ...this.answers.value, [period]: answer }
    return answer.failure ?? null
  }
}
