/*
 * Checks the choice of an advertising account against a sample server, and the grouping and search
 * of accounts on plain data. The first test logs in as one user and then another, because the
 * loaded accounts and the recent ones belong to a user. Each picker is a new `AccountChoice`, as
 * if the page were opened again.
 */
import { beforeAll, expect, test } from 'vitest'
import { configCacheManager } from '#app/cache/config_cache_manager.ts'
import { AccountChoice } from '#app/pages/analyze/account/account_choice.ts'
import { sectionsOf, wordsSought } from '#app/pages/analyze/account/account_sections.ts'
import type { AnalyseAccount } from '#app/pages/analyze/account/analyse_account.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { dataOf } from '#app/service/network/testing/data_of.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

/**
 * Awaited at the top level, so the server runs and the device has its settings before
 * `initNetWork` and the tests start.
 */
const { deviceSettings, setSwitch } = await startServer()
startDevice(deviceSettings)
beforeAll(initNetWork)

/**
 * Must come before `openPicker`, since an `AccountChoice` takes the user's id when it is
 * constructed and keeps it.
 */
async function logIn(digit: number): Promise<void> {
  const login = await dataOf(
    HttpService.loginInWithPassword(`1380000000${digit}`, `plumo-${digit}`),
  )
  AccountManager.instance.user = loggedInUser(login)
}

async function openPicker(): Promise<AccountChoice> {
  const choice = new AccountChoice()
  await choice.load()
  return choice
}

const idsOf = (accounts: readonly AnalyseAccount[] | null) =>
  accounts?.map(({ accountId }) => accountId) ?? []

test('the last nine accounts are remembered for their own user, the newest first', async () => {
  await logIn(1)
  const path = '/rest/vista/studio/user/app/allAccount'
  // Refuses one request, so the first load fails and the second succeeds. A failure is not kept as
  // the known accounts, which is why loading again asks the server.
  await setSwitch({ path, refuse: true, times: 1 })
  const choice = await openPicker()
  expect(choice.content.value).toMatchObject({ accounts: null, failure: { offline: false } })
  await choice.load()
  const accounts = choice.content.value.accounts ?? []
  expect(accounts).toHaveLength(12)

  // Ten accounts are remembered, so the first one drops out of the nine. Choosing the sixth again
  // must move it to the front without a duplicate.
  for (const account of accounts.slice(0, 10)) choice.remember(account)
  for (const account of accounts.slice(5, 6)) choice.remember(account)
  const [, second, third, fourth, fifth, sixth, ...others] = idsOf(accounts.slice(0, 10))
  // By position from 1, the expected order is 6, 10, 9, 8, 7, 5, 4, 3, 2.
  const newestFirst = [sixth, ...others.toReversed(), fifth, fourth, third, second]
  expect(idsOf(choice.content.value.recent)).toEqual(newestFirst)
  // `remember` does not wait for the cache, so new pickers are opened until one reads the stored
  // order.
  const next = async () => idsOf((await openPicker()).content.value.recent)
  await expect.poll(next).toEqual(newestFirst)

  await logIn(5)
  const other = await openPicker()
  expect(other.content.value).toMatchObject({ accounts: { length: 1 }, recent: [] })
  // Text that is no JSON must not fail the load: `readRecent` catches the error and returns no
  // ids.
  await configCacheManager.putCache('AnalyseAccountCacheKey_2100000006', 0, '{"broken')
  expect((await openPicker()).content.value).toMatchObject({ recent: [], failure: null })
})

test('accounts are grouped by letter, and searched without regard to case', () => {
  const accounts = [
    ['青禾', 'Q'],
    ['7号', '#'],
    ['ABC Kids', 'A'],
    ['@白沙湾', '@'],
    ['安心', 'A'],
    ['无名', null],
  ].map(([accountName = null, pinyinInitial = null], accountId) => {
    // The index serves as the id, so "青禾" is 0n and "无名" is 5n.
    return { accountId: BigInt(accountId), accountName, initial: null, pinyinInitial }
  })
  const shown = (words: string) =>
    sectionsOf(accounts, words).map(({ letter, accounts }) => [letter, ...idsOf(accounts)])
  // "无名" has no letter and joins "7号" under "#", which sorts last. Within a letter the accounts
  // keep their given order.
  expect(shown('')).toEqual([
    ['@', 3n],
    ['A', 2n, 4n],
    ['Q', 0n],
    ['#', 1n, 5n],
  ])
  expect(shown('abc')).toEqual([['A', 2n]])
  // No name contains "青he", so the settled "青" is sought; "青禾" is found and counts as typed.
  const composing = (letters: string) => wordsSought(accounts, `青${letters}`, '青')
  expect(composing('he')).toBe('青')
  expect(composing('禾')).toBe('青禾')
})
