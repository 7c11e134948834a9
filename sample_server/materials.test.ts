/*
 * Starts a sample server and calls its material analysis as a logged-in phone, to check filters,
 * sorting, paging, ownership and the agreement between list and details. Every list request goes
 * through `find`, which fills in a period and unwraps the data, and `cellOf` with `numberOf` turns
 * the shown texts back into figures. The tests share one phone and so one login: user 1 is logged
 * in before the first test, and a test that changes the user must log user 1 in again for the
 * next.
 */
import { beforeAll, expect, test } from 'vitest'
import { startServer } from '#sample_server/testing/start_server.ts'

const { phone } = await startServer()
beforeAll(() => phone.logIn(1))

const analysis = '/rest/creative/statistics/asset/analysis/app'

/**
 * Midnight in local time, in milliseconds. The constructor carries a day out of range into the
 * next or previous month, so on 1 March `midnight(-1)` is the last day of February. Counting
 * calendar days instead of 24-hour steps stays at midnight when the clocks change.
 */
function midnight(days: number): number {
  const now = new Date()
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days).getTime()
}

const find = async (
  { days = 1, ...baseParam }: { days?: number; [name: string]: number },
  extParam: object = {},
  orderParam: object = {},
  page: object = { count: 100 },
) => {
  // The period ends with the last midnight, so today is left out: `days = 1` is the whole of
  // yesterday.
  const period = { startTime: midnight(-days), endTime: midnight(0) }
  const fields = { baseParam: { ...period, ...baseParam }, extParam, orderParam, ...page }
  return (await phone.call(`${analysis}/list`, fields)).data
}

interface Cell {
  readonly name: string
  readonly value: string
  readonly indicatorCode: number
}
interface Row {
  readonly photoId: number
  readonly indicators: readonly Cell[]
}

const cellOf = (row: Row, name: string) => row.indicators.find((cell) => cell.name === name)

/** Null for a dash. */
function numberOf(text = '-'): number | null {
  if (text === '-') return null
  // "1.2万" becomes 1.2 * 10,000 = 12,000 and "1,234" becomes 1234, while "5%" stays 5. A missing
  // cell arrives as undefined, takes the default dash and so gives null.
  return Number(text.replace(/[,%万]/g, '')) * (text.endsWith('万') ? 10_000 : 1)
}

test('each condition keeps a part of the materials', async () => {
  const all = (await find({})).dataList.length
  const first = { firstIndustryId: 1002 }
  const conditions: [base: Record<string, number>, ext?: object][] = [
    [first],
    [{ ...first, secondIndustryId: 100201 }],
    [{ platformSourceId: 3 }],
    [{ produceType: 1 }],
    [{ createStartTime: midnight(-30), createEndTime: midnight(0) }],
    [{}, { costTotalStart: 0.1, costTotalEnd: 1 }],
    [{}, { adItemImpressionStart: 10 }],
    [{}, { adItemRatioEnd: 5 }],
    [{}, { cvrStart: 5, cvrEnd: 10 }],
  ]
  for (const [base, ext] of conditions) {
    const { length } = (await find(base, ext)).dataList
    // Both bounds matter: a condition that the server ignores would return all materials, and one
    // that it misreads might return none. The message names the condition that failed.
    expect([length > 0, length < all], JSON.stringify([base, ext])).toEqual([true, true])
  }
})

test('every indicator sorts the materials both ways, with those that lack it at the end', async () => {
  const [top]: Row[] = (await find({})).dataList
  for (const { name, indicatorCode } of top?.indicators ?? []) {
    for (const orderType of [0, 1]) {
      const { dataList } = await find({}, {}, { indicatorCode, orderType })
      const figures = dataList.map((row: Row) => numberOf(cellOf(row, name)?.value))
      const known = figures.filter((figure: number | null) => figure !== null)
      const sign = orderType === 1 ? -1 : 1
      expect(known).toEqual(known.toSorted((one: number, other: number) => sign * (one - other)))
      // The sorted check above skips the nulls, so this one makes sure that none of them stands
      // before a known figure.
      expect(figures.slice(0, known.length)).toEqual(known)
    }
  }
})

test('an account is read page by page, and only by its owner', async () => {
  const pages: Row[][] = []
  for (let pcursor = ''; pcursor !== 'no_more'; ) {
    const page = await find({}, {}, {}, { count: 20, pcursor })
    pages.push(page.dataList)
    pcursor = page.pcursor
  }
  // An empty page is not the end; only "no_more" is. The lengths are those that `cursorPage` gives
  // for 45 items at 20 a page: it puts 20 nulls after the first 20 items, so the slices 0-20,
  // 20-40, 40-60 and 60-65 keep 20, 0, 20 and 5.
  expect(pages.map(({ length }) => length)).toEqual([20, 0, 20, 5])
  expect(new Set(pages.flat().map(({ photoId }) => photoId)).size).toBe(45)

  // Asked before the login changes, so that `accounts[1]` belongs to user 1 and is foreign to user
  // 5.
  const { accounts } = (await phone.call('/rest/vista/studio/user/app/allAccount')).data
  await phone.logIn(5)
  const { accountId } = accounts[1]
  const ownPage = await find({})
  expect(ownPage.accountInfo.accountName).toBe('苏禾工作室')
  expect(await find({ accountId })).toBeUndefined()
  const photoId = pages[0]?.[0]?.photoId
  expect((await phone.call(`${analysis}/info`, { photoId })).result).toBe(404)
  await phone.logIn(1)
})

test('the list and the details tell the same story of a material', async () => {
  const [row]: Row[] = (await find({ days: 7 })).dataList
  const ask = async (path: string) => {
    const fields = { photoId: row?.photoId, timeType: 1, type: 1, topNum: 5 }
    return (await phone.call(`${analysis}/${path}`, fields)).data
  }
  const impressions = row && cellOf(row, 'adItemImpression')?.value
  expect((await ask('overview')).groups[0].indicators[0].value).toBe(impressions)

  const [{ indicatorName, indicatorDots }] = (await ask('effect')).assetsEffectInfo
  expect([indicatorName, indicatorDots.length]).toEqual(['消耗', 7])
  const spent = indicatorDots.reduce((sum: number, { y }: { y: number }) => sum + y, 0)
  const listed = numberOf(row && cellOf(row, 'costTotal')?.value) ?? 0
  // Comparing the ratio makes the tolerance relative: the sum of the seven days may differ from
  // the listed figure by less than half a percent, however large the amount is.
  expect(spent / listed).toBeCloseTo(1, 2)

  const units: { mainIndicators: Cell[] }[] = (await ask('use/top')).optimals
  const parts = units.map(({ mainIndicators }) => numberOf(mainIndicators[0]?.value) ?? 0)
  expect(parts).toHaveLength(5)
  expect(parts.reduce((sum, part) => sum + part, 0)).toBeLessThan(spent)
})
