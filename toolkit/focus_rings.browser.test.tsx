/*
 * Checks in the browser that a tap sets `data-by-hand` and that typing, moving the caret and Enter
 * leave it there until Tab removes it.
 */
import { expect, onTestFinished, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { followHands } from '#toolkit/focus_rings.ts'
import { finger } from '#toolkit/testing/hand.ts'

test('a finger does without focus rings, until the keyboard moves the focus', async () => {
  const root = document.documentElement
  const field = document.body.appendChild(document.createElement('input'))
  onTestFinished(followHands(root))
  const isByHand = () => root.hasAttribute('data-by-hand')
  expect(isByHand()).toBe(false)
  await finger.tap(5, 5)
  // Key events need the field as their target: anywhere else ArrowLeft would remove the attribute.
  field.focus()
  await userEvent.keyboard('ab{ArrowLeft}{Enter}')
  expect(isByHand()).toBe(true)
  await userEvent.keyboard('{Tab}')
  expect(isByHand()).toBe(false)
  field.remove()
})
