/** All that the page of one ad asks for when it opens. */

import type { AnalyseDetailInfoModel } from '#app/model/analyse_model.ts'
import * as AnalyseDetailChartNetwork from '#app/pages/analyze/detail/base/analyse_detail_chart_network.ts'
import { AnalyseDetailChartRowDataManager } from '#app/pages/analyze/detail/base/analyse_detail_chart_row_data_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { Answer, ServerFailure } from '#app/service/network/server_call.ts'
import { Notifier } from '#toolkit/notifier.ts'

export class AnalyseDetailBloc {
  /** Null while the server is being asked. */
  readonly info = new Notifier<Answer<AnalyseDetailInfoModel> | null>(null)
  readonly overview
  readonly line
  readonly radar

  constructor(private readonly photoId: number) {
    const { getAnalyseDetailOverview, getAnalyseLineInfo, getAnalyseRadarInfo } =
      AnalyseDetailChartNetwork
    this.overview = new AnalyseDetailChartRowDataManager(photoId, getAnalyseDetailOverview)
    this.line = new AnalyseDetailChartRowDataManager(photoId, getAnalyseLineInfo)
    this.radar = new AnalyseDetailChartRowDataManager(photoId, getAnalyseRadarInfo)
  }

  /**
   * Fulfils with why the facts have not come, if so. The figures tell their failures themselves.
   */
  async loadingData(): Promise<ServerFailure | null> {
    const rows = [this.overview, this.line, this.radar].map((row) => row.loadInitialData())
    this.info.value = null
    const info = await HttpService.getAnalyseDetailInfo(String(this.photoId))
    this.info.value = info
    if (info.failure) return info.failure
    await Promise.all(rows)
    return null
  }
}
