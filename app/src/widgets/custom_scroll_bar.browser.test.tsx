/*
 * Mounts the scrollbar in a fixed frame and works its thumb with simulated finger and mouse input.
 * The frame's height of 206 makes the sums easy: less two margins of 3, the thumb has 200 pixels
 * of room. For content of 1030 it is 200 * 206 / 1030 = 40 long, travels 160, and the list scrolls
 * by 824. The tests share one root, and `show` gives each a fresh list.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, onTestFinished, test, vi } from 'vitest'
import { CustomCupertinoScrollbar } from '#app/widgets/custom_scroll_bar.tsx'
import { finger, mouse } from '#toolkit/testing/hand.ts'

const frame = document.body.appendChild(document.createElement('div'))
frame.style.cssText = 'position: fixed; inset: 0 auto auto 0; width: 125px; height: 206px'
const root = createRoot(frame)

function show(height: number) {
  let list: HTMLElement | null = null
  const keep = (element: HTMLElement | null) => {
    list = element
  }
  // Unmounts the previous list first, so that no scroll position or held state is carried over.
  flushSync(() => root.render(null))
  flushSync(() =>
    root.render(
      <CustomCupertinoScrollbar ref={keep}>
        <div style={{ height }} />
      </CustomCupertinoScrollbar>,
    ),
  )
  return list as unknown as HTMLElement
}
const thumb = () => frame.querySelector<HTMLElement>('[class*="thumb"]')?.getBoundingClientRect()
const isHeld = () => expect.poll(() => frame.querySelector('[data-held]')).not.toBeNull()
const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

test('the thumb shows which part of the list is visible', async () => {
  const list = show(1030)
  await expect.poll(thumb).toMatchObject({ top: 3, height: 40, right: 125 })
  list.scrollTop = 824
  // The full scroll puts the thumb at the lower margin: 206 - 3.
  await expect.poll(thumb).toMatchObject({ bottom: 203 })
  const short = show(100)
  // Content that fits leaves nothing to scroll, and a hidden thumb has an empty box.
  await expect.poll(thumb).toMatchObject({ height: 0 })
  expect(short.scrollHeight).toBe(206)
})

test('dragging the thumb scrolls the list', async () => {
  const list = show(1030)
  await expect.poll(thumb).toMatchObject({ height: 40 })
  await finger.down(120, 20)
  // Moving before the thumb is held would scroll the list as an ordinary swipe.
  await isHeld()
  for (let y = 30; y <= 100; y += 10) await finger.move(120, y)
  // The thumb has moved by eight tenths of its 160 pixels, and the scroll range is 824.
  await expect.poll(() => list.scrollTop).toBeCloseTo(412, -1)
  // Resting lets the speed fall, so that letting go does not count as a throw and scroll on.
  await wait(150)
  await finger.up()
  expect(list.scrollTop).toBeCloseTo(412, -1)

  // The thumb now spans 83 to 123. Moving it up by 40 takes 40 * 824 / 160 = 206 off the scroll
  // position.
  await mouse.down(120, 100)
  await isHeld()
  await mouse.move(120, 60)
  await expect.poll(() => list.scrollTop).toBeCloseTo(206, -1)
  await wait(150)
  await mouse.up()
})

test('a finger that only passes over the thumb scrolls the list', async () => {
  const list = show(1030)
  // Away from the last press: one that follows it there at once counts as its second, and holds later.
  list.scrollTop = 618
  // 618 is three quarters of the range: 3 + 0.75 * 160.
  await expect.poll(thumb).toMatchObject({ top: 123 })
  // On a busy machine, too, the finger does not rest.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  await finger.down(120, 140)
  // One millisecond short of the delay after which a finger grabs the thumb.
  vi.advanceTimersByTime(99)
  for (let y = 120; y >= 60; y -= 10) await finger.move(120, y)
  await finger.up()
  // Swiping up raises the position from 618; dragging a held thumb up would have lowered it.
  await expect.poll(() => list.scrollTop).toBeGreaterThan(646)
})
