/*
 * Checks that a rejected promise reaches the log with its label.
 */
import { expect, test } from 'vitest'
import { logFailuresWith, unawaited } from '#toolkit/unawaited.ts'

test('logs what failed, and only that', async () => {
  const log: unknown[] = []
  logFailuresWith((what, error) => log.push([what, error]))
  unawaited(Promise.resolve(), 'saving')
  unawaited(Promise.reject('disk full'), 'loading')
  // Handlers of settled promises run as microtasks, before setImmediate calls back.
  await new Promise(setImmediate)
  expect(log).toEqual([['loading', 'disk full']])
})
