/*
 * Checks the records that logging calls leave behind, and the parameters built for the items of a
 * feed. Sending is deferred, so a test hands its calls to `recordsOf`, which runs them, adds an
 * end marker and waits for that to arrive. `records` is renewed before each test, but the page
 * counters and the storage keys already seen live in the logger module and outlast a test. A new
 * test therefore needs page names and storage keys of its own.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { getParams } from '#app/logger/logger_params.ts'
import * as ProduceReport from '#app/logger/produce_report/produce_report_util.ts'
import * as ReportMvEdit from '#app/logger/produce_report/report_mv_edit.ts'
import { type ArrivedRecord, startRecordLog } from '#packages/bq_perf_base/testing/record_log.ts'

let records: ArrivedRecord[]
beforeEach(() => {
  records = startRecordLog().records
})

/** Records are sent one by one, so that the last call's record comes last. */
async function recordsOf(...calls: (() => void)[]): Promise<ArrivedRecord[]> {
  for (const call of calls) call()
  // The calls only queue their records; one sent synchronously would fail here.
  expect(records).toEqual([])
  Logger.addCustomLog('end', '')
  // Once the marker is the last record, whatever was queued before it has arrived or been dropped.
  await expect.poll(() => records.at(-1)?.key).toBe('end')
  return records.slice(0, -1)
}

// Missing parameters are written as the text `null`, an undefined field as null. A bigint comes
// out digit for digit without quotes, even above `Number.MAX_SAFE_INTEGER`.
test.each([
  [
    () => Logger.pageShow('HOME'),
    { method: 'setCurrentPage', identity: 'HOME', name: 'HOME', page: 'HOME', params: 'null' },
  ],
  [
    () => Logger.pageShow('HOME', { pageId: 'HOME-2', params: { from: 'tab' } }),
    { identity: 'HOME-2', name: 'HOME', page: 'HOME', params: '{"from":"tab"}' },
  ],
  [() => Logger.addHomePageShowEvent(), { key: 'plumo', value: 'open' }],
  [
    () => Logger.addClickEventLog(LogConstant.kActionOpus, { id: 2n ** 60n, name: undefined }),
    { action: 'OPUS', operationType: 'CLICK', params: '{"id":1152921504606846976,"name":null}' },
  ],
  [
    () => Logger.addCustomLog('login', '7'),
    { key: 'login', value: '{"message":"","code":"7","platform":"vela"}' },
  ],
  [
    () => Logger.addCaughtErrorLog('Invalid liveId', 'none', 'P1', 'INVALID_RESPONSE'),
    {
      key: 'caught_error_event',
      value:
        '{"en":"Invalid liveId","em":"none","code":"","level":"ErrorLevel.P1",' +
        '"type":"ErrorType.INVALID_RESPONSE","platform":"vela"}',
    },
  ],
  [
    () => ProduceReport.addProduceExceptionLog('PreviewPage', 'failed', '3'),
    {
      key: 'caught_error_event',
      value: '{"en":"PreviewPage","em":"failed","code":"3","platform":"vela"}',
    },
  ],
  [
    () => {
      // Has to run first: its ids and type turn up in the record of the call below.
      ReportMvEdit.initData('m1', 'u1', 'mv_mix')
      ReportMvEdit.reportVideoCrop(1)
    },
    {
      key: 'mv_crop_video',
      value: '{"media_type":"1","mv_id":"m1","id":"u1","step":"start","mv_type":"mv_mix"}',
    },
  ],
])('%s', async (call, record) => {
  // A call must give exactly one record; fields that the row does not name are not compared.
  expect(await recordsOf(call)).toEqual([expect.objectContaining(record)])
})

test('an element is recorded once, or each time where its key is ignored', async () => {
  const show =
    (name: string, options?: Parameters<typeof Logger.addElementShowEventLog>[1]) => () =>
      Logger.addElementShowEventLog(name, options)
  // The first call stores `card`, so the second is dropped, while the third skips the check. A
  // missing key is stored as `undefined`, so it too counts as seen the second time.
  const shown = await recordsOf(
    show('first', { storageKey: 'card', params: { index: 0 } }),
    show('again', { storageKey: 'card' }),
    show('ignored', { storageKey: 'card', ignoreStorageKey: true }),
    show('without a key'),
    show('again without a key'),
  )
  expect(shown.map(({ action }) => action)).toEqual(['first', 'ignored', 'without a key'])
  expect(shown[0]).toMatchObject({ params: '{"index":0}', details: 'Element' })
})

test('a record that cannot be written does not stop the next one', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const endless: Record<string, unknown> = {}
  // An object that contains itself has no JSON form, so its record fails when it is written.
  endless.self = endless
  // The second call returns early because its report has no fields, which leaves only the third.
  const left = await recordsOf(
    () => Logger.addClickEventLog('endless', endless),
    () => ProduceReport.produceReportEvent('empty', {}),
    () => Logger.addClickEventLog('next'),
  )
  expect(left.map(({ action }) => action)).toEqual(['next'])
})

test('the instances of a page are counted by its name', () => {
  // The elements are evaluated from left to right: two calls count up to 2, and `currentIndex`
  // reads that without raising it.
  expect([Logger.nextIndex('A'), Logger.nextIndex('A'), Logger.currentIndex('A')]).toEqual([
    1, 2, 2,
  ])
  expect(Logger.currentIndex('B')).toBe(0)
})

test.each([
  [{ index: 3, otherInfo: { index: 9, tab: '' } }, '{"index":3,"tab":"","rank":3}'],
  [
    { model: { contentId: 5, title: '春季', caseType: '创意研报' } },
    '{"article_id":5,"article_name":"春季","article_type":"创意研报"}',
  ],
  [
    {
      index: 0,
      model: {
        photoId: 8,
        caption: '新品',
        playingTimes: 1,
        commentTimes: 2,
        likeTimes: 3,
        photoIdRequestId: 'r',
        nickName: '青禾',
      },
    },
    '{"opus_id":8,"opus_type":"视频","opus_name":"新品","opus_watch_num":1,"opus_comment_num":2,' +
      '"opus_like_num":3,"request_id":"r","author_name":"青禾","rank":0,"index":0}',
  ],
])('the parameters of an item of a feed: %#', (item, params) => {
  // Comparing text also checks the order of the keys. In the first row 3 replaces the 9 of
  // `otherInfo` but `index` keeps its place in front, and `rank` is added at the end.
  expect(JSON.stringify(getParams(item))).toBe(params)
})
