/*
 * Renders a growing `WindowedList` in a scroller that `StickToEnd` holds at its end, and checks
 * which rows overlap the visible area. The same scroller stays mounted throughout, so each phase
 * starts from the scroll position of the one before: following, reading something older, and
 * following again after `showEnd`.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, onTestFinished, test } from 'vitest'
import { StickToEnd } from '#toolkit/stick_to_end.ts'
import { finger } from '#toolkit/testing/hand.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

const words = Array.from({ length: 4000 }, (_, number) => ({ number }))
/**
 * Heights vary from 40 to 99 pixels, so that the list cannot place its rows by one fixed height.
 */
const drawWord = ({ number }: { number: number }) => (
  <p style={{ height: 40 + ((number * 37) % 60), margin: 0 }}>{number}</p>
)

test('what is new stays in view, until the reader looks for something older', async () => {
  const frame = document.body.appendChild(document.createElement('div'))
  const root = createRoot(frame)
  onTestFinished(() => {
    root.unmount()
    frame.remove()
  })
  const end = new StickToEnd()
  const show = (count: number, height = 500) =>
    flushSync(() =>
      root.render(
        <div id="talk" ref={end.attach} style={{ height, overflow: 'auto' }}>
          <div>
            <WindowedList items={words.slice(0, count)}>{drawWord}</WindowedList>
          </div>
        </div>,
      ),
    )
  const isSeen = (number: number) => {
    const talk = document.getElementById('talk')?.getBoundingClientRect()
    const word = [...document.querySelectorAll('p')].find((p) => p.textContent === String(number))
    const place = word?.getBoundingClientRect()
    return !!talk && !!place && place.top < talk.bottom && place.bottom > talk.top
  }

  show(3)
  // Rows come every few milliseconds, long before the 300 of an animation are over. The last count
  // is 397, hence row 396 below.
  for (let count = 4; count < 400; count += 3) {
    show(count)
    await new Promise((resolve) => setTimeout(resolve, 5))
  }
  await expect.poll(() => isSeen(396)).toBe(true)
  show(3000)
  await expect.poll(() => isSeen(2999)).toBe(true)
  // The keyboard comes.
  show(3000, 200)
  await expect.poll(() => isSeen(2999)).toBe(true)
  show(3000)

  await finger.down(100, 100)
  // Moving the finger down lowers `scrollTop` shortly after a touch, which is what ends the
  // following.
  for (let y = 100; y <= 400; y += 10) await finger.move(100, y)
  // Lifted at once, the finger would leave the list in motion.
  await new Promise((resolve) => setTimeout(resolve, 400))
  await finger.up()
  await expect.poll(() => isSeen(2999)).toBe(false)
  const read = Number(
    [...document.querySelectorAll('p')].find((p) => isSeen(Number(p.textContent)))?.textContent,
  )
  show(3010)
  // Leaves time for the resize observers, which would scroll to the end if it were still followed.
  await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
  expect(isSeen(read)).toBe(true)

  end.showEnd()
  show(3011)
  await expect.poll(() => isSeen(3010)).toBe(true)
})
