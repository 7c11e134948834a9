/*
 * Runs the list in a real browser, inside a 600-pixel scroller with a 100-pixel header, and judges
 * it by where its cards really are. `show` renders and sets `scroller`, so it comes before the
 * helpers that look for cards. `scrollTo` moves and waits, then `flaws` reads the rectangles.
 * `draws` collects each rendering of a `Card`, which reveals a needless one.
 */
import { useState } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { WindowedList } from '#toolkit/windowed_list.tsx'

/**
 * Uneven heights from 60.5 to 149.5: card 0 has 60.5, card 1 has 97.5, card 2 has 134.5.
 */
const heightOf = (number: number) => 60 + ((number * 37) % 90) + 0.5
const numbers = Array.from({ length: 5000 }, (_, number) => ({ number }))

let root: ReturnType<typeof createRoot>
let scroller: HTMLElement
let draws: number[]

beforeEach(() => {
  // Without a margin the scroller begins at 0, so rectangles can be compared with 0 and 600
  // directly.
  document.body.style.margin = '0'
  const frame = document.body.appendChild(document.createElement('div'))
  root = createRoot(frame)
  draws = []
})
afterEach(() => {
  root.unmount()
  document.body.replaceChildren()
})

function show(items: typeof numbers, columns = 1, draw = drawButton) {
  flushSync(() =>
    root.render(
      <div id="scroller" style={{ height: 600, overflow: 'auto' }}>
        <p style={{ height: 100, margin: 0 }}>header</p>
        <WindowedList items={items} columns={columns} columnGap={4} rowGap={2}>
          {draw}
        </WindowedList>
      </div>,
    ),
  )
  scroller = document.getElementById('scroller') as HTMLElement
}

const drawButton = ({ number }: { number: number }) => <Card number={number} />

function Card({ number }: { number: number }) {
  const [isOpen, setOpen] = useState(false)
  draws.push(number)
  return (
    <button
      type="button"
      style={{ display: 'block', width: '100%', height: heightOf(number) + (isOpen ? 100 : 0) }}
      onClick={() => setOpen(true)}
    >
      {number}
    </button>
  )
}

const cards = () => [...scroller.querySelectorAll('button')]
const card = (number: number) => cards().find((drawn) => drawn.textContent === `${number}`)
const placeOf = (number: number) => card(number)?.getBoundingClientRect().top ?? Number.NaN
const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

async function scrollTo(offset: number) {
  scroller.scrollTop = offset
  // The scroll event comes with the first frame; the second follows that frame's layout and resize
  // observers.
  await nextFrame()
  await nextFrame()
}

/** The gaps and overlaps of a column from the top of the screen to its end. */
function flaws(): string[] {
  const drawn = cards().map((element) => element.getBoundingClientRect())
  return [...new Set(drawn.map((place) => place.left))].flatMap((left) => {
    const column = drawn.filter((place) => place.left === left)
    // After `slice(1)`, `index` is that of the card above: card 0 ends at 160.5 and card 1 begins
    // at 162.5, a gap of 2.
    const gaps = column.slice(1).map((place, index) => place.top - (column[index]?.bottom ?? 0))
    const [start, end] = [column[0]?.top ?? 0, column.at(-1)?.bottom ?? 0]
    return [
      ...gaps.filter((gap) => Math.abs(gap - 2) > 0.05).map((gap) => `a gap of ${gap}`),
      ...(start <= (scroller.scrollTop === 0 ? 100 : 0) ? [] : [`starts at ${start}`]),
      ...(end >= 600 ? [] : [`ends at ${end}`]),
    ]
  })
}

async function expectWhole(columns: number) {
  await expect.poll(flaws).toEqual([])
  expect(new Set(cards().map((card) => card.getBoundingClientRect().left)).size).toBe(columns)
}

test.each([1, 2])('few cards stand for 5,000 in %i columns, without holes', async (columns) => {
  show(numbers, columns)
  await expectWhole(columns)
  for (const offset of [300, 900, 5000, 100_000, 99_000, 98_500]) {
    await scrollTo(offset)
    await expectWhole(columns)
    // 45 cards of 105 pixels on average, with their gaps, fill about eight screens.
    expect(cards().length).toBeLessThan(45 * columns)
  }
})

test('a card is drawn once while it stays near the screen', async () => {
  show(numbers)
  await scrollTo(500)
  draws = []
  // Scrolling goes one way, so a number that occurs twice was rendered again without having left.
  for (let offset = 500; offset < 2000; offset += 50) await scrollTo(offset)
  expect(draws.length).toBe(new Set(draws).size)
})

test('what is seen stays where it is when cards above it turn out to be higher', async () => {
  show(numbers)
  await scrollTo(100_000)
  for (let step = 0; step < 40; step++) {
    const seen = Number(cards().find((drawn) => drawn.getBoundingClientRect().top > 0)?.textContent)
    const before = placeOf(seen)
    await scrollTo(scroller.scrollTop - 150)
    // A precision of -0.5 allows a difference of about 1.6 pixels.
    expect(placeOf(seen)).toBeCloseTo(before + 150, -0.5)
  }
})

test('another list that is shown from its beginning stays there', async () => {
  show(numbers)
  await scrollTo(3000)
  scroller.scrollTop = 0
  // No frame has passed, so the new order arrives before the scroll event. It holds the same
  // objects, and the list must not follow the first one to its new place at the end.
  show(numbers.toReversed())
  await expectWhole(1)
  expect(scroller.scrollTop).toBe(0)
})

test('cards below a growing one move down', async () => {
  show(numbers)
  const before = placeOf(2)
  card(1)?.click()
  // By the heights, card 2 moves from 262 to 362.
  await expect.poll(() => placeOf(2)).toBe(before + 100)
})

test('a card that comes back keeps its height while its picture is on its way', async () => {
  const picture = '<svg xmlns="http://www.w3.org/2000/svg" width="90" height="150" />'
  let loads = 0
  show(numbers, 1, ({ number }) => (
    <button type="button" style={{ display: 'block' }}>
      <img src={`data:image/svg+xml,${encodeURIComponent(picture)}#${++loads}`} alt="" />
      {number}
    </button>
  ))
  await expect.poll(() => placeOf(4)).toBeGreaterThan(600)
  const before = placeOf(4)
  await scrollTo(9000)
  scroller.scrollTop = 0
  // Looks at each frame instead of polling, which would miss a short jump.
  for (let frame = 0; frame < 10 || !card(4); frame++) {
    await nextFrame()
    if (card(4)) expect(placeOf(4)).toBe(before)
  }
})

test('keeps the focus, however far the list scrolls', async () => {
  show(numbers)
  card(3)?.focus()
  await scrollTo(20_000)
  // A browser drops the focus of an element that is removed, so card 3 must stay in the document.
  expect(document.activeElement?.textContent).toBe('3')
})

test('knows its place when it has been out of sight', async () => {
  show(numbers)
  await scrollTo(3000)
  const before = cards().map(({ textContent }) => textContent)
  // While hidden, the cards have no boxes and measure 0, which must not replace their known
  // heights.
  scroller.hidden = true
  await nextFrame()
  await nextFrame()
  scroller.hidden = false
  await nextFrame()
  await nextFrame()
  await expect.poll(() => cards().map(({ textContent }) => textContent)).toEqual(before)
  await expectWhole(1)
})
