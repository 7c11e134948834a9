/*
 * Drives a slider with real pointer and key input and compares the thumb's drawn place with the
 * values its owner is told. The bar sits at a fixed place, so a screen x turns into a fraction of
 * it by simple arithmetic. Each test starts from a newly mounted owner at 3 of 4 and reads the log
 * in order.
 */
import { useState } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { SeekBar } from '#app/widgets/seekbar/seekbar.tsx'
import { finger, mouse } from '#toolkit/testing/hand.ts'

const frame = document.body.appendChild(document.createElement('div'))
// The bar spans x from 95 to 295, so x = 135 is (135 - 95) / 200 = 0.2 of it.
frame.style.cssText = 'position: fixed; inset: 100px 95px auto; width: 200px'
const root = createRoot(frame)
let told: [string, number][]
let redraw: () => void

/** An owner that allows no speed above 3, and logs a speed only when it is chosen. */
function Speed() {
  const [value, setValue] = useState(3)
  const [, setDraws] = useState(0)
  // Forces a render with an unchanged value, which must not pull a held thumb back to the owner's
  // value.
  redraw = () => flushSync(() => setDraws((draws) => draws + 1))
  return (
    <SeekBar
      label="变速"
      max={4}
      value={value}
      sectionCount={20}
      onValueChanged={(changed) => told.push(['changed', changed])}
      onValueChangeEnd={(chosen) => {
        told.push(['ended', chosen])
        // A choice of 4 leaves the state at 3, so the thumb's return cannot rely on a changed
        // value.
        setValue(Math.min(chosen, 3))
      }}
      progressHeight={1}
      backgroundColor="#505050"
      progressColor="#505050"
      indicatorRadius={8}
      indicatorColor="#e6e6e6"
    />
  )
}

beforeEach(() => {
  told = []
  // Unmounting first discards the owner's state; rendering over it would keep the speed chosen in
  // the previous test.
  flushSync(() => root.render(null))
  flushSync(() => root.render(<Speed />))
})

/** The position of the thumb, as a fraction of the bar. */
function thumbAt() {
  const thumb = page.getByRole('slider').element().firstElementChild?.lastElementChild
  const { left = 0, width = 0 } = thumb?.getBoundingClientRect() ?? {}
  return (left + width / 2 - 95) / 200
}

test.each([
  ['finger', finger],
  ['mouse', mouse],
])('the thumb is with the %s, and comes to rest on a tick', async (_, hand) => {
  await hand.down(135, 108)
  await expect.poll(thumbAt).toBeCloseTo(0.2)
  await hand.move(201, 108)
  await expect.poll(thumbAt).toBeCloseTo(0.53)
  redraw()
  expect(thumbAt()).toBeCloseTo(0.53)
  expect(told.map(([what]) => what)).toEqual(['changed', 'changed'])
  // x = 201 is 0.53 of the bar, and 0.53 * 4 = 2.12: no snapping while the finger is down.
  expect(told[1]?.[1]).toBeCloseTo(2.12)

  await hand.up()
  // On release 2.12 / 4 * 20 = 10.6 rounds to tick 11, which is 11 * 4 / 20 = 2.2, or 0.55 of the
  // bar.
  await expect
    .poll(() => told.slice(2))
    .toEqual([
      ['changed', 2.2],
      ['ended', 2.2],
    ])
  await expect.poll(thumbAt).toBeCloseTo(0.55)
})

test('the thumb stays within the bar, and rests at the value of its owner', async () => {
  await finger.down(200, 108)
  await finger.move(10, 300)
  await expect.poll(thumbAt).toBe(0)
  await finger.move(380, 300)
  await expect.poll(thumbAt).toBe(1)
  await finger.up()
  await expect.poll(() => told.at(-1)).toEqual(['ended', 4])
  // The owner was told 4 but kept 3, and 3 / 4 = 0.75.
  await expect.poll(thumbAt).toBe(0.75)
})

test('keys go from tick to tick', async () => {
  await userEvent.tab()
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}{Home}{ArrowLeft}')
  const ends = told.filter(([what]) => what === 'ended').map(([, value]) => value)
  // One step is 4 / 20 = 0.2. The last key would give -0.2, is clamped to 0 and is still reported.
  expect(ends).toEqual([2.8, 2.6, 0, 0])
  expect(thumbAt()).toBe(0)
})

test('a drag takes each value, also beside the recommended one', async () => {
  const changed: number[] = []
  flushSync(() =>
    root.render(
      <SeekBar
        label="强度"
        max={100}
        value={50}
        recommendValue={50}
        onValueChanged={(value) => changed.push(value)}
        progressHeight={2}
        backgroundColor="#505050"
        progressColor="#505050"
        indicatorRadius={8}
        indicatorColor="#e6e6e6"
      />,
    ),
  )
  await finger.down(255, 108)
  await finger.move(198, 108)
  await finger.up()
  // The third entry comes from the release: without sections it repeats 51.5 unrounded, although
  // 50 is recommended.
  await expect.poll(() => changed).toEqual([80, 51.5, 51.5])
})
