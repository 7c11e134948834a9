/** The industries of which the user wants to see more; each choice is saved at once. */

import { BehaviorSubject } from 'rxjs'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { int, type JsonMap, list, text } from '#app/model/json_reader.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import * as QLog from '#app/utils/q_log.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface JobProfession {
  readonly firstIndustryId: number
  readonly firstIndustryName: string
  readonly isSelected: boolean
}

export class JobProfessionBloc {
  /** Null where they could not be loaded. */
  readonly professions = new BehaviorSubject<readonly JobProfession[] | null>([])
  /** The last choice for each industry on its way; fulfils with what the server has kept. */
  private readonly saves = new Map<number, Promise<boolean>>()

  async requestProfessionInfo(): Promise<void> {
    this.professions.next([])
    this.professions.next(await requestProfessions())
  }

  /** Back to what the server has kept where it refuses. */
  toggle({ firstIndustryId: id, isSelected: before }: JobProfession): void {
    const isSelected = !before
    this.mark(id, isSelected)
    const save = (this.saves.get(id) ?? Promise.resolve(before)).then(async (kept) => {
      const { success, message } = await HttpService.requestSelectProfession(id, isSelected)
      if (success) return isSelected
      showQToast(message || '保存失败')
      const isLatest = this.saves.get(id) === save
      if (isLatest) this.mark(id, kept)
      return kept
    })
    this.saves.set(id, save)
    unawaited(save, 'saving an industry')
  }

  private mark(id: number, isSelected: boolean): void {
    const professions = this.professions.value ?? []
    this.professions.next(
      professions.map((each) => (each.firstIndustryId === id ? { ...each, isSelected } : each)),
    )
  }
}

async function requestProfessions(): Promise<readonly JobProfession[] | null> {
  try {
    const data = await HttpService.requestJobProfessionList()
    return data && list(data, 'firstIndustryIds', readProfession)
  } catch (error) {
    QLog.e(`the industries cannot be read: ${error}`)
    return null
  }
}

const readProfession = (map: JsonMap): JobProfession => ({
  firstIndustryId: int(map, 'firstIndustryId') ?? 0,
  firstIndustryName: text(map, 'firstIndustryName') ?? '',
  isSelected: int(map, 'status') === 1,
})
