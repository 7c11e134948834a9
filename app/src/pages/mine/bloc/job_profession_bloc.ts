/** The industries that the user follows. Each choice is saved at once. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as HttpService from '#app/service/network/http_service.ts'
import type { ServerFailure } from '#app/service/network/server_call.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface ProfessionChoice {
  /** Null until the industries have loaded. */
  readonly professions: readonly HttpService.JobProfession[] | null
  /** The failure of the last request, if it has failed. */
  readonly failure: ServerFailure | null
}

export class JobProfessionBloc {
  /** Also those of pages that have been closed. */
  private static readonly savesUnderWay = new Set<Promise<boolean>>()

  readonly choice = new Notifier<ProfessionChoice>({ professions: null, failure: null })
  /** The newest save for each industry; resolves with the state that the server has kept. */
  private readonly saves = new Map<ServerId, Promise<boolean>>()

  async requestProfessionInfo(): Promise<ServerFailure | null> {
    this.choice.value = { ...this.choice.value, failure: null }
    // Before they end, the server would answer with the choices of before.
    await Promise.all(JobProfessionBloc.savesUnderWay)
    const { data: professions = null, failure = null } =
      await HttpService.requestJobProfessionList()
    this.choice.value = { professions, failure }
    return failure
  }

  /** Shows the choice at once, and takes it back if the server refuses it. */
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
    const { savesUnderWay } = JobProfessionBloc
    savesUnderWay.add(save)
    unawaited(
      save.finally(() => savesUnderWay.delete(save)),
      'saving an industry',
    )
  }

  private mark(id: ServerId, isSelected: boolean): void {
    const { professions, failure } = this.choice.value
    this.choice.value = {
      professions:
        professions?.map((each) =>
          each.firstIndustryId === id ? { ...each, isSelected } : each,
        ) ?? null,
      failure,
    }
  }
}
