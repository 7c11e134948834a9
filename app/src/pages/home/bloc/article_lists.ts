/** Lists of cases (successful ads) and of reports on creative work. */

import { PagedList } from '#app/blocs/paged_list.ts'
import type { Article } from '#app/model/article.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { OnCopy } from '#app/service/network/server_call.ts'

export class CaseBloc extends PagedList<Article> {
  protected override requestPage(page: number, onCopy?: OnCopy<readonly Article[]>) {
    return HttpService.requestEffectAdData(page, onCopy)
  }
}

/** The server's case type for reports. */
const reports = 4

export class CourseBloc extends PagedList<Article> {
  protected override requestPage(page: number) {
    return HttpService.requestGeneralAdData(reports, page)
  }
}
