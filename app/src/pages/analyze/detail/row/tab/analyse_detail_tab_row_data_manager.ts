/**
 * The numbers and the best of the plans, groups, creatives and covers that use an ad, by period.
 */

import type {
  AnalyseDetailTabInfoUseRatioInfo,
  AnalyseDetailTabTopModel,
} from '#app/model/analyse_model.ts'
import * as AnalyseDetailChartNetwork from '#app/pages/analyze/detail/base/analyse_detail_chart_network.ts'
import type { AnalyseDetailDateSwitchType } from '#app/pages/analyze/detail/base/analyse_detail_date_switch.tsx'
import type { Answer, ServerFailure } from '#app/service/network/server_call.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** Plans, groups, creatives and covers. A kind is given by its index in this order. */
const kindCount = 4
export const coverKind = 3

interface AdUses {
  /** Null while the request is running. */
  readonly counts: Answer<readonly AnalyseDetailTabInfoUseRatioInfo[]> | null
  /** The loaded lists, by kind and period. */
  readonly tops: ReadonlyMap<string, Answer<AnalyseDetailTabTopModel>>
}

const keyOf = (period: AnalyseDetailDateSwitchType, kind: number) => `${period} ${kind}`

export class AnalyseDetailTabRowDataManager {
  readonly uses = new Notifier<AdUses>({ counts: null, tops: new Map() })

  constructor(private readonly photoId: ServerId) {}

  /** Loads the counts, and then the lists of all kinds at once. */
  async loadData(): Promise<ServerFailure | null> {
    this.uses.value = { counts: null, tops: new Map() }
    const answer = await AnalyseDetailChartNetwork.getAnalyseDetailTabInfo(this.photoId)
    const counts: AdUses['counts'] = answer.failure
      ? answer
      : { data: answer.data.slice(0, kindCount) }
    this.uses.value = { counts, tops: new Map() }
    if (counts.failure) return counts.failure
    const kinds = [...counts.data.keys()]
    await Promise.all(
      kinds.flatMap((kind) => [this.preLoadData('week', kind), this.preLoadData('month', kind)]),
    )
    return null
  }

  async preLoadData(
    period: AnalyseDetailDateSwitchType,
    kind: number,
  ): Promise<ServerFailure | null> {
    const key = keyOf(period, kind)
    const others = [...this.uses.value.tops].filter(([other]) => other !== key)
    this.uses.value = { ...this.uses.value, tops: new Map(others) }
    const top = await AnalyseDetailChartNetwork.getAnalyseDetailTabTop(
      this.photoId,
      period,
      kind + 1,
    )
    this.uses.value = { ...this.uses.value, tops: new Map(this.uses.value.tops).set(key, top) }
    return top.failure ?? null
  }
}

export const topOf = ({ tops }: AdUses, period: AnalyseDetailDateSwitchType, kind: number) =>
  tops.get(keyOf(period, kind)) ?? null
