/*
 * Checks whom a `Notifier` tells of a change when listeners join, leave or throw during the
 * notification.
 */
import { expect, test, vi } from 'vitest'
import { Notifier } from '#toolkit/notifier.ts'

test('notifies on changes only, and only the listeners of that moment', () => {
  const report = vi.fn()
  vi.stubGlobal('reportError', report)
  const position = new Notifier(0)
  const heard: string[] = []
  position.listen((value) => {
    heard.push(`first ${value}`)
    // Removes the second listener before its turn, so it never hears a value.
    leave()
    position.listen((later) => heard.push(`late ${later}`))
  })
  const leave = position.listen((value) => heard.push(`second ${value}`))
  position.listen(() => {
    throw new Error('broken listener')
  })
  position.listen((value) => heard.push(`last ${value}`))
  position.value = 0
  position.value = 1
  position.value = 1
  expect(heard).toEqual(['first 1', 'last 1'])
  expect(report).toHaveBeenCalledOnce()
  position.value = 2
  // The first listener adds another late one now, which has to wait for the next change.
  expect(heard.slice(2)).toEqual(['first 2', 'last 2', 'late 2'])
})
