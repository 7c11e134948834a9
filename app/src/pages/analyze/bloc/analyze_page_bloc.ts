/** The store of the materials of one advertising account, with their filters and their order. */

import { CursorList } from '#app/blocs/cursor_list.ts'
import type { AnalyseAccount } from '#app/pages/analyze/account/analyse_account.ts'
import {
  baseFilters,
  consumptionPeriod,
  measuredFilters,
  yesterday,
} from '#app/pages/analyze/bloc/analyze_filters.ts'
import {
  type AssetListItem,
  type AssetListResponse,
  readAssetListResponse,
} from '#app/pages/analyze/model/asset_list_item.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { ask, type OnCopy, tapped } from '#app/service/network/server_call.ts'
import { FilterOptionBloc } from '#app/widgets/filter/bloc/filter_option_bloc.ts'
import {
  choose,
  type FilterModel,
  type FilterParams,
  filterKey,
} from '#app/widgets/filter/model/filter_model.ts'
import { writeJson } from '#toolkit/json_text.ts'
import { Notifier } from '#toolkit/notifier.ts'

const pageSize = 20
const usualChoices = choose(new Map(), consumptionPeriod, yesterday)

export interface SortOrder {
  readonly indicatorCode: number
  /** 1 for descending order, 0 for ascending. */
  readonly orderType: 0 | 1
}

/** The parameters of a request, apart from the account. */
interface Question {
  readonly baseParam: FilterParams
  readonly extParam: FilterParams
  readonly order: SortOrder | null
}

interface AssetPage extends AssetListResponse {
  readonly question: Question
}

export class AnalyzePageBloc extends CursorList<AssetListItem, AssetPage> {
  readonly filters = new FilterOptionBloc()
  /** Null until the server has sent the user's first account. */
  readonly account = new Notifier<AnalyseAccount | null>(null)
  /** Null for the server's own order. */
  readonly order = new Notifier<SortOrder | null>(null)
  /** The parameters of the shown materials. */
  private answered: Question | undefined
  private request = new AbortController()

  constructor() {
    super()
    this.filters.applyAll(usualChoices)
  }

  /** Selects another account, and resets the filters and the order. */
  selectAccount(account: AnalyseAccount): void {
    if (account.accountId === this.account.value?.accountId) return
    this.restart()
    this.account.value = account
    this.order.value = null
    // The change of the filters makes the view load the materials.
    this.filters.applyAll(usualChoices)
  }

  /**
   * Sorts by an indicator: first descending, with a second tap ascending, with a third not at all.
   */
  sortBy(indicatorCode: number): void {
    const { value } = this.order
    const isSorted = value?.indicatorCode === indicatorCode
    if (!isSorted) this.order.value = { indicatorCode, orderType: 1 }
    else this.order.value = value.orderType === 1 ? { indicatorCode, orderType: 0 } : null
  }

  /** If it fails, the old rows are kept, unless the filters or the day have changed. */
  override async getNewData(): Promise<void> {
    if (filtersOf(this.question()) !== filtersOf(this.answered)) this.outdate()
    await super.getNewData()
    const { items, failure } = this.content.value
    if (failure && items.length > 0) this.order.value = this.answered?.order ?? null
  }

  /**
   * Whether the rows belong to other filters, another day or another order than the present ones.
   */
  answersOldQuestion(): boolean {
    return writeJson(this.question()) !== writeJson(this.answered)
  }

  override restart(items?: readonly AssetListItem[]): void {
    this.request.abort()
    super.restart(items)
  }

  protected override idOf({ photoId }: AssetListItem) {
    return photoId
  }

  protected override requestFrom(pcursor: string, onCopy?: OnCopy<AssetPage>, before?: AssetPage) {
    this.request.abort()
    this.request = new AbortController()
    const question = before?.question ?? this.question()
    const { baseParam, extParam, order } = question
    const accountId = this.account.value?.accountId
    return ask<AssetPage>(
      '/rest/creative/statistics/asset/analysis/app/list',
      {
        baseParam: accountId ? { accountId, ...baseParam } : baseParam,
        extParam,
        orderParam: { ...order },
        count: pageSize,
        ...(pcursor && { pcursor }),
      },
      (data) => ({ ...readAssetListResponse(data), question }),
      {
        ...tapped,
        cacheOptions: { keptFor: AccountManager.instance.userId ?? '' },
        signal: this.request.signal,
        onCopy,
      },
    )
  }

  protected override take({ account, question }: AssetPage): void {
    this.answered = question
    if (account) this.account.value = updated(this.account.value, account)
  }

  private question(): Question {
    const paramsOf = (filter: FilterModel) =>
      this.filters.getSelectedOptionParamsMap(filterKey(filter))
    const baseParam = Object.assign({}, ...baseFilters.map(paramsOf))
    // The option "all of this industry" has the number of the industry itself.
    if (baseParam.secondIndustryId === baseParam.firstIndustryId) delete baseParam.secondIndustryId
    const extParams = measuredFilters.map(([filter, units]) => {
      const params = paramsOf(filter)
      return Object.keys(params).length > 0 && { ...params, ...units }
    })
    return {
      baseParam,
      extParam: Object.assign({}, ...extParams),
      order: this.order.value,
    }
  }
}

/** The server may leave out the number or the name of an account, and may have renamed it. */
function updated(known: AnalyseAccount | null, sent: AnalyseAccount): AnalyseAccount {
  if (!known || (sent.accountId !== null && sent.accountId !== known.accountId)) return sent
  const isRenamed = sent.accountName && sent.accountName !== known.accountName
  return isRenamed ? { ...known, accountName: sent.accountName } : known
}

const filtersOf = (question: Question | undefined) =>
  writeJson([question?.baseParam, question?.extParam])
