/** The user's advertising accounts to choose from, and those that were chosen last. */

import { configCacheManager } from '#app/cache/config_cache_manager.ts'
import type { Outcome } from '#app/components/standard/failure_page.tsx'
import {
  type AnalyseAccount,
  readAnalyseAccount,
} from '#app/pages/analyze/account/analyse_account.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { ask, type ServerFailure, tapped } from '#app/service/network/server_call.ts'
import * as QLog from '#app/utils/q_log.ts'
import { list, type ServerId } from '#toolkit/json_reader.ts'
import { parseJson, writeJson } from '#toolkit/json_text.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const mostRecent = 9

interface Choice {
  /** Null until the accounts have loaded. */
  readonly accounts: readonly AnalyseAccount[] | null
  /** The accounts that were chosen before, the last one first. */
  readonly recent: readonly AnalyseAccount[]
  readonly failure: ServerFailure | null
}

export class AccountChoice {
  /**
   * The accounts of the last user. They seldom change, and are not loaded again for the same user.
   */
  private static known: { readonly userId: string | null; readonly accounts: Choice['accounts'] }

  readonly content = new Notifier<Choice>({ accounts: null, recent: [], failure: null })
  private readonly userId = AccountManager.instance.userId
  private readonly cacheKey = `AnalyseAccountCacheKey_${this.userId}`

  async load(): Outcome {
    const [{ accounts, failure }, recentIds] = await Promise.all([
      this.requestAccounts(),
      this.readRecent(),
    ])
    const recent = recentIds.flatMap(
      (id) => accounts?.find(({ accountId }) => accountId === id) ?? [],
    )
    this.content.value = { accounts, recent, failure }
    return failure
  }

  remember(account: AnalyseAccount): void {
    const others = this.content.value.recent.filter(
      ({ accountId }) => accountId !== account.accountId,
    )
    const recent = [account, ...others].slice(0, mostRecent)
    this.content.value = { ...this.content.value, recent }
    const storing = configCacheManager.putCache(this.cacheKey, 0, writeJson(recent))
    unawaited(storing, 'remembering an account')
  }

  private async requestAccounts(): Promise<Pick<Choice, 'accounts' | 'failure'>> {
    const { userId } = this
    if (AccountChoice.known?.userId === userId) {
      return { accounts: AccountChoice.known.accounts, failure: null }
    }
    const path = '/rest/vista/studio/user/app/allAccount'
    const { data, failure } = await ask(
      path,
      {},
      (map) => list(map, 'accounts', readAnalyseAccount) ?? [],
      tapped,
    )
    if (failure) return { accounts: null, failure }
    AccountChoice.known = { userId, accounts: data }
    return { accounts: data, failure: null }
  }

  /** The ids of the accounts chosen before; none if the stored text is unreadable. */
  private async readRecent(): Promise<readonly (ServerId | null)[]> {
    try {
      const accounts = parseJson((await configCacheManager.getCache(this.cacheKey)) ?? '[]')
      return (list({ accounts }, 'accounts', readAnalyseAccount) ?? []).map(
        ({ accountId }) => accountId,
      )
    } catch (error) {
      QLog.w(`the recent accounts cannot be read: ${error}`)
      return []
    }
  }
}
