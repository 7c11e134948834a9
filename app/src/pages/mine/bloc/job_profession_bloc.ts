/** The industries of which the user wants to see more; each choice is saved at once. */

import { BehaviorSubject } from 'rxjs'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as HttpService from '#app/service/network/http_service.ts'
import type { ServerFailure } from '#app/service/network/server_call.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export class JobProfessionBloc {
  /** Null until they have come. */
  readonly professions = new BehaviorSubject<readonly HttpService.JobProfession[] | null>(null)
  /** Why they have not come. */
  readonly failure = new BehaviorSubject<ServerFailure | null>(null)
  /** The last choice for each industry on its way; fulfils with what the server has kept. */
  private readonly saves = new Map<number, Promise<boolean>>()

  async requestProfessionInfo(): Promise<ServerFailure | null> {
    this.failure.next(null)
    const { data = null, failure = null } = await HttpService.requestJobProfessionList()
    this.professions.next(data)
    this.failure.next(failure)
    return failure
  }

  /** Back to what the server has kept where it refuses. */
  toggle({ firstIndustryId: id, isSelected: before }: HttpService.JobProfession): void {
    const isSelected = !before
    this.mark(id, isSelected)
    const save = (this.saves.get(id) ?? Promise.resolve(before)).then(async (kept) => {
      const { failure } = await HttpService.requestSelectProfession(id, isSelected)
      if (!failure) return isSelected
      showQToast(failure.message)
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
