/*
 * Drags the items of a rendered list with a simulated finger, mouse or keyboard and checks both
 * what the user sees and what the list reports. `Clips` owns the order and applies each report as
 * an app would, while `told` records the reports. The order on the screen is read from the
 * positions of the items, so a drag shows there before anything has been reported.
 */
import { useState } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { ToviReorderableListView } from '#app/widgets/tovi_reorderable_list.tsx'
import { finger, mouse } from '#toolkit/testing/hand.ts'

const root = createRoot(document.body.appendChild(document.createElement('div')))
let told: [number, number][]
let redraw: () => void

function Clips({ names }: { names: string }) {
  const [clips, setClips] = useState([...names])
  const [, setDraws] = useState(0)
  redraw = () => flushSync(() => setDraws((draws) => draws + 1))
  const reorder = (from: number, to: number) => {
    told.push([from, to])
    // `to` counts places before the move, so half a place less puts the item just ahead of the one
    // that stood there. For [0, 2], A gets 1.5 and lands between B at 1 and C at 2.
    const moved = clips.map((clip, index) => ({ clip, place: index === from ? to - 0.5 : index }))
    setClips(moved.sort((a, b) => a.place - b.place).map(({ clip }) => clip))
  }
  return (
    <ToviReorderableListView onReorder={reorder}>
      {clips.map((clip) => (
        <div key={clip} style={{ width: 50, height: 50 }}>
          {clip}
        </div>
      ))}
    </ToviReorderableListView>
  )
}

beforeEach(() => {
  told = []
  document.body.style.margin = '0'
  // Unmounts the list of the previous test; otherwise `Clips` would keep its reordered state and
  // ignore `names`.
  flushSync(() => root.render(null))
  flushSync(() => root.render(<Clips names="ABCD" />))
})

const leftOf = (clip: string) =>
  page.getByRole('button', { name: clip }).element().getBoundingClientRect().left
/** The order of the items on the screen. */
const order = () => [...'ABCD'].sort((a, b) => leftOf(a) - leftOf(b)).join('')
const isHeld = () =>
  expect.poll(() => document.querySelector('[data-dragging]')).toBeInstanceOf(HTMLElement)

// The centres lie at 25, 75, 125 and 175. A let go at 100 is equally far from B and C, and the
// first wins: index 1, reported as 2. B at 90 is still nearest to its own place, so nothing is
// reported.
test.each([
  ['A', 100, [0, 2], 'BACD'],
  ['A', 190, [0, 4], 'BCDA'],
  ['D', 10, [3, 0], 'DABC'],
  ['B', 90, undefined, 'ABCD'],
] as const)('%s let go at %i', async (clip, x, reported, expected) => {
  const start = leftOf(clip) + 25
  await finger.down(start, 25)
  await isHeld()
  await finger.move(x - 5, 25)
  await finger.move(x, 25)
  await expect.poll(order).toBe(expected)
  const seen = leftOf(clip)
  // Rendering the parent in the middle of a drag must not reset the shifts of the items.
  redraw()
  expect(leftOf(clip)).toBe(seen)
  expect(told).toEqual([])

  await finger.up()
  // The items glide to their places after the release, hence the polling.
  await expect
    .poll(() => [...'ABCD'].map(leftOf).toSorted((a, b) => a - b))
    .toEqual([0, 50, 100, 150])
  expect(order()).toBe(expected)
  expect(told).toEqual(reported ? [reported] : [])
})

test('a drag that the phone interrupts changes nothing', async () => {
  await finger.down(25, 25)
  await isHeld()
  await finger.move(185, 25)
  await finger.move(190, 25)
  await expect.poll(order).toBe('BCDA')
  await finger.cancel()
  await expect.poll(order).toBe('ABCD')
  expect(told).toEqual([])
})

test('a long strip scrolls under an item that is held at its end', async () => {
  // The new key makes React mount another `Clips` instead of keeping the state with four items.
  flushSync(() => root.render(<Clips key="long" names="ABCDEFGHIJKLMNOP" />))
  await mouse.down(25, 25)
  await isHeld()
  await mouse.move(380, 25)
  await expect.poll(() => leftOf('P')).toBeLessThan(340)
  await mouse.up()
  expect(told).toEqual([[0, 16]])
})

test('a quick finger scrolls; keys move the item that has the focus', async () => {
  // On a busy machine, too.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Had B been lifted, moving it by 50 pixels would have been reported as [1, 3].
  await finger.down(75, 25)
  vi.advanceTimersByTime(400)
  await finger.move(125, 25)
  vi.useRealTimers()
  await finger.up()
  expect(told).toEqual([])

  await userEvent.tab()
  // A is already first, so the left arrow reports nothing. The right arrow then gives [0, 2], and
  // End moves A from index 1 to the end.
  await userEvent.keyboard('{ArrowLeft}{ArrowRight}{End}')
  expect(told).toEqual([
    [0, 2],
    [1, 4],
  ])
  await expect.poll(order).toBe('BCDA')
  expect(document.activeElement?.textContent).toBe('A')
})
