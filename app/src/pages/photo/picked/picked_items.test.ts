/*
 * Runs the list of picks against a fake clock, since a change is final only after the settle time.
 * Each test makes its own list with `picked`, taps through `add` and `remove`, and calls `settle`
 * to let the pending timers fire. What is expected is then read from the places, by album id.
 */
import { create } from '@bufbuild/protobuf'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { kSettleTime, PickedItems } from '#app/pages/photo/picked/picked_items.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function picked(slotCount?: number) {
  const items = new PickedItems(slotCount)
  const media = (id: string) => create(MediaSchema, { id, path: `/${id}` })
  return {
    items,
    add: (...ids: string[]) => {
      for (const id of ids) items.add({ media: media(id), size: 10, modifiedAt: 0 })
    },
    remove: (...ids: string[]) => {
      // The ids of items start at 1, so -1 matches none, and removing an unknown pick changes
      // nothing.
      for (const id of ids) items.remove(items.find(id)?.id ?? -1)
    },
    ids: () => items.places.value.map((item) => item?.media.id ?? null),
    settle: () => vi.advanceTimersByTime(kSettleTime),
  }
}

test('with slots, the next item fills the lowest empty one', () => {
  const { items, add, remove, ids, settle } = picked(3)
  add('a', 'b', 'c', 'too many')
  settle()
  // Both are still in their places as `removing`, but no longer count as kept, so place 0 is free
  // at once. The new pick overwrites 'a', whose own timer then finds nothing to remove.
  remove('a', 'c')
  expect(items.nextPlace).toBe(0)
  add('d')
  settle()
  expect(ids()).toEqual(['d', 'b', null])
  expect(items.size).toBe(20)
})

test('without slots the others move up, also when several are taken away at once', () => {
  const { items, add, remove, ids, settle } = picked()
  add('a', 'b', 'c')
  remove('a')
  // The two removals overlap: 'a' goes at 300 ms, 'b' at 450 ms. By then 'b' has moved from index
  // 1 to 0, so its timer has to look it up by id; a remembered index would take 'c' away.
  vi.advanceTimersByTime(kSettleTime / 2)
  remove('b')
  settle()
  expect(ids()).toEqual(['c'])
  expect(items.places.value[0]?.state).toBe('normal')
})

test('a pick is new for a moment after its tap, however long its file takes', () => {
  const { items, settle } = picked(2)
  const media = create(MediaSchema, { id: 'a', path: '/a' })
  const id = items.show(media)
  expect(items.isNew('a')).toBe(true)
  settle()
  expect(items.isNew('a')).toBe(false)
  // The file comes after the item has settled. Its changes name no state, so the item stays
  // `normal`.
  items.update(id, { media, size: 10, modifiedAt: 0 })
  expect(items.isNew('a')).toBe(false)
  expect(items.kept).toHaveLength(1)
})
