import { expect, test } from 'vitest'
import { Notifier } from '#toolkit/notifier.ts'

test('speaks only on change, to those who still listen', () => {
  const position = new Notifier(0)
  const heard: string[] = []
  position.listen((value) => {
    heard.push(`first ${value}`)
    leave()
  })
  const leave = position.listen((value) => heard.push(`second ${value}`))
  position.value = 0
  position.value = 1
  position.value = 1
  position.value = 2
  expect(heard).toEqual(['first 1', 'first 2'])
})
