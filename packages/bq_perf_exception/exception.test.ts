/*
 * Sends error events to the reporter and compares the lines it logs with the records that reach
 * the host. The events go through a separate event target, so the test runner's own handlers do
 * not see them.
 */
import { expect, test, vi } from 'vitest'
import { startRecordLog } from '#packages/bq_perf_base/testing/record_log.ts'
import { reportUncaughtErrors } from '#packages/bq_perf_exception/index.ts'

test('each error that nobody has caught gives one line and one record', async () => {
  const { records } = startRecordLog()
  const page = new EventTarget()
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page))
  const fail = (type: string, details: object) =>
    page.dispatchEvent(Object.assign(new Event(type), details))
  const log = vi.fn()
  reportUncaughtErrors(log)

  const error = new RangeError('too\nlong')
  // Both forms of number go: "#1 " with its space, and "#12" before a tab. Each newline and tab
  // left then becomes "#", hence the pairs in "RangeError##at tap##at page".
  error.stack = 'RangeError\n\t#1 at tap\n#12\tat page'
  // Without a prototype it cannot become a string: `String` throws, and neither a line nor a
  // record results.
  const unreadable = Object.create(null)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  fail('error', { error, message: 'Uncaught RangeError: too long' })
  fail('error', { message: 'ResizeObserver loop completed with undelivered notifications.' })
  fail('unhandledrejection', { reason: unreadable })
  fail('unhandledrejection', { reason: undefined })

  await expect.poll(() => records).toHaveLength(2)
  expect(records.map(({ message }) => message)).toEqual([
    '{"scene":"","crash_message":"RangeError: too#long","crash_detail":"RangeError##at tap##at page"}',
    '{"scene":"","crash_message":"undefined","crash_detail":"null"}',
  ])
  expect(log.mock.calls).toEqual([
    ['handleError: RangeError: too\nlong'],
    ['handleError: undefined'],
  ])
})
