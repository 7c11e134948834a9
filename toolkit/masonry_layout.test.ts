/*
 * Checks in which column and at what height cards land, from heights that are set by hand instead
 * of measured in a page.
 */
import { expect, test } from 'vitest'
import { MasonryLayout } from '#toolkit/masonry_layout.ts'

const cards = [100, 40, 40, 50, 30].map((height) => ({ height }))

function measured() {
  const columns = new MasonryLayout()
  for (const card of cards) columns.setHeight(card, card.height)
  return columns
}

// After the first two cards the columns end at 110 and 50, so the third goes right at 50 and the
// fourth at 100. That column then ends at 160, which sends the last card left to 110.
test('each card goes below the shortest column', () => {
  const places = measured().place(cards, 2, 10)
  expect(places.map(({ column, top }) => [column, top])).toEqual([
    [0, 0],
    [1, 0],
    [1, 50],
    [1, 100],
    [0, 110],
  ])
})

test('a card changes its column only when the list is another', () => {
  const columns = measured()
  const columnsOf = (list: typeof cards) => columns.place(list, 2, 0).map(({ column }) => column)
  const before = columnsOf(cards)
  columns.setHeight(cards[1] as object, 400)
  expect(columnsOf([...cards, { height: 1 }]).slice(0, 5)).toEqual(before)
  expect(columnsOf(cards.slice(1))).toEqual([0, 1, 1, 1])
})

// The cards without a height get the average of seven equal ones, which may be off by a rounding
// error.
test('cards of one height stay in their order, whatever their sum is rounded to', () => {
  const photos = Array.from({ length: 24 }, () => ({}))
  const columns = new MasonryLayout()
  for (const photo of photos.slice(0, 7)) columns.setHeight(photo, 128.656)
  const places = columns.place(photos, 3, 2)
  expect(places.map(({ column }) => column)).toEqual(photos.map((_, index) => index % 3))
})
