/*
 * Checks in a browser that the windowed list renders few of its many rows, follows its end, keeps
 * its place and obeys the End key. All steps update the same React root, so the scroll position
 * and the selection carry over from one step to the next and their order matters.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { WindowedList } from '#debug_page/parts/windowed_list.tsx'

const frame = document.body.appendChild(document.createElement('div'))
// With rows of 20 pixels, about ten fit into this height.
frame.style.cssText = 'display: flex; flex-direction: column; height: 200px'
const root = createRoot(frame)
const idOf = (id: number) => id
let chosen = 0

/**
 * `flushSync` updates the page before `show` returns, so the test can scroll and measure right
 * after it.
 */
const show = (first: number, last: number) =>
  flushSync(() =>
    root.render(
      <WindowedList
        label="lines"
        items={Array.from({ length: last - first + 1 }, (_, index) => first + index)}
        rowHeight={20}
        keyOf={idOf}
        row={(id) => `line ${id}`}
        selected={chosen}
        onSelect={(id) => {
          chosen = id
        }}
        isFollowing
      />,
    ),
  )
const list = page.getByRole('listbox')
const line = (id: number) => page.getByRole('option', { name: `line ${id}`, exact: true })

test('follows new rows until the user scrolls up, and then keeps its place', async () => {
  show(1, 10_000)
  await expect.element(line(10_000)).toBeInViewport()
  // Drops 100 rows at the start and adds 100 at the end, so the total height stays the same.
  show(101, 10_100)
  await expect.element(line(10_100)).toBeInViewport()
  // About ten visible rows and eight spare ones beyond an edge stay well below this limit.
  expect(document.querySelectorAll('[role=option]').length).toBeLessThan(40)

  list.element().scrollTop = 50_000
  await expect.element(line(2_601)).toBeInViewport()
  const before = line(2_601).element().getBoundingClientRect().top
  show(1_101, 11_100)
  await expect.element(line(2_601)).toBeInViewport()
  expect(line(2_601).element().getBoundingClientRect().top).toBe(before)

  // The click also gives the list the focus, without which the key would not reach it.
  await list.click()
  await userEvent.keyboard('{End}')
  expect(chosen).toBe(11_100)
  await expect.element(line(11_100)).toBeInViewport()
})
