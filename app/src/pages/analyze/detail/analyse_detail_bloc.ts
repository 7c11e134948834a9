/** Loads the data for the page of one ad. */

import type { AnalyseDetailInfoModel } from '#app/model/analyse_model.ts'
import * as AnalyseDetailChartNetwork from '#app/pages/analyze/detail/base/analyse_detail_chart_network.ts'
import { AnalyseDetailChartRowDataManager } from '#app/pages/analyze/detail/base/analyse_detail_chart_row_data_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { Answer, ServerFailure } from '#app/service/network/server_call.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { Notifier } from '#toolkit/notifier.ts'

export class AnalyseDetailBloc {
  /** Null while the request is running. */
  readonly info = new Notifier<Answer<AnalyseDetailInfoModel> | null>(null)
  readonly overview
  readonly line
  readonly radar

  constructor(private readonly photoId: ServerId) {
    const { getAnalyseDetailOverview, getAnalyseLineInfo, getAnalyseRadarInfo } =
      AnalyseDetailChartNetwork
    this.overview = new AnalyseDetailChartRowDataManager(photoId, getAnalyseDetailOverview)
    this.line = new AnalyseDetailChartRowDataManager(photoId, getAnalyseLineInfo)
    this.radar = new AnalyseDetailChartRowDataManager(photoId, getAnalyseRadarInfo)
  }

  /**
   * Loads everything. Resolves with the failure of `info`, if it has failed; the rows show their
   * own failures.
   */
  async loadingData(): Promise<ServerFailure | null> {
    const rows = [this.overview, this.line, this.radar].map((row) => row.loadInitialData())
    this.info.value = null
    const info = await HttpService.getAnalyseDetailInfo(this.photoId)
    this.info.value = info
    if (info.failure) return info.failure
    await Promise.all(rows)
    return null
  }
}
