/*
 * Shows a paged list in a frame 600 px high and checks when it loads, retries and falls back to
 * the empty page. `Lessons` plays the server: tests change its `isOnline` and `count` between
 * requests, and the next request answers accordingly. The widget starts the first load itself when
 * it is shown; later loads come from fingers, the wheel, buttons, network events or direct calls
 * to the source.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { PMListDataSource } from '#app/components/standard/standard_page_model.ts'
import { PMPageWidget } from '#app/components/standard/standard_page_widget.tsx'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { LinkStateEvent } from '#app/events/link_state_event.ts'
import type { ServerFailure } from '#app/service/network/server_call.ts'
import { finger } from '#toolkit/testing/hand.ts'

const offline: ServerFailure = { message: '没有网络', offline: true }

class Lessons extends PMListDataSource<string> {
  isOnline = true

  constructor(
    public count: number,
    private readonly pageSize = 10,
  ) {
    super()
  }

  protected override async loadData(_: boolean, cursor: string) {
    if (!this.isOnline) return { failure: offline }
    // The first cursor is an empty string, which `Number` turns into 0. With 25 lessons in pages
    // of 10, cursor '20' gives `to` = 25, so lessons 21 to 25 and `hasMore` false. A count of 0
    // gives an empty last page.
    const from = Number(cursor)
    const to = Math.min(from + this.pageSize, this.count)
    const data = Array.from({ length: to - from }, (_, index) => `课程${from + index + 1}`)
    return { data: { data, hasMore: to < this.count, cursor: `${to}` } }
  }
}

let root: ReturnType<typeof createRoot>
beforeEach(() => {
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.height = '600px'
  root = createRoot(frame)
})
afterEach(() => {
  root.unmount()
  document.body.replaceChildren()
})

const show = (lessons: Lessons, emptyTitle?: string) =>
  flushSync(() =>
    root.render(
      <PMPageWidget
        dataSource={lessons}
        // Ten of them are higher than the frame.
        listBuilder={({ data }) =>
          data.map((name) => (
            <div key={name} style={{ height: 70 }}>
              {name}
            </div>
          ))
        }
        emptyTitle={emptyTitle}
      />,
    ),
  )

/**
 * Without `exact`, 课程1 would also match 课程10.
 */
const lesson = (number: number) => page.getByText(`课程${number}`, { exact: true })

async function pull(from: number, to: number) {
  await finger.down(200, from)
  for (let step = 1; step <= 8; step++) await finger.move(200, from + ((to - from) * step) / 8)
  await finger.up()
}

test('loads pages by finger and by wheel, and keeps them without a network', async () => {
  const lessons = new Lessons(25)
  lessons.isOnline = false
  show(lessons)
  await expect.element(page.getByText('暂无网络')).toBeVisible()
  lessons.isOnline = true
  await page.getByRole('button', { name: '刷新' }).click()

  await expect.element(lesson(10)).toBeInTheDocument()
  // Ten rows of 70 px make 700, more than the frame's 600, so the second page waits for a
  // movement.
  expect(lesson(11).query()).toBeNull()
  lesson(10).element().scrollIntoView()
  await pull(500, 300)
  await expect.element(lesson(20)).toBeInTheDocument()
  const closed = () => document.querySelector('[data-state]')
  await expect.poll(closed).toBeNull()
  await userEvent.wheel(lesson(20), { delta: { y: 2000 } })
  // Wheel steps that still belong to the movement to the end load nothing.
  const isLoaded = async () => {
    // Each poll turns the wheel one step further. The pause of 300 ms between polls lets a later
    // step count as a new movement.
    await userEvent.wheel(lesson(20), { delta: { y: 100 } })
    return lesson(25).query()
  }
  await expect.poll(isLoaded, { interval: 300 }).not.toBeNull()
  await expect.element(page.getByText('没有更多了哦～')).toBeInTheDocument()

  lessons.isOnline = false
  await lessons.refresh()
  await expect.element(lesson(25)).toBeInTheDocument()
})

test('pages with one entry each fill the screen', async () => {
  // Eight rows reach only 560 px and leave room in the frame; the ninth makes 630. So nine pages
  // have to load without a touch.
  show(new Lessons(25, 1))
  await expect.element(lesson(9)).toBeInTheDocument()
})

test('a further page that has not come can be asked for again', async () => {
  const lessons = new Lessons(15)
  show(lessons)
  await expect.element(lesson(10)).toBeInTheDocument()
  lessons.isOnline = false
  await lessons.loadMore()
  lessons.isOnline = true
  await page.getByRole('button', { name: '加载失败，点击重试' }).click()
  await expect.element(lesson(15)).toBeInTheDocument()
  await expect.element(page.getByText('没有更多了哦～')).toBeInTheDocument()
})

test('shows the empty page for an empty list', async () => {
  show(new Lessons(0))
  await expect.element(page.getByText('暂无内容')).toBeVisible()
  show(new Lessons(0), '没有课程')
  await expect.element(page.getByText('没有课程')).toBeVisible()
})

test.each([
  ['a pull', () => pull(100, 400)],
  [
    'coming back to it',
    async () => {
      const frame = document.body.firstElementChild as HTMLElement
      frame.style.display = 'none'
      // A new observer reports once after the browser has worked out what is visible. Waiting for
      // that makes the hidden state count; hiding and showing the frame in one go would look like
      // no change.
      await new Promise((resolve) => new IntersectionObserver(resolve).observe(frame))
      frame.style.display = ''
    },
  ],
])('%s asks again for a list that was empty', async (_, act) => {
  const lessons = new Lessons(0)
  show(lessons)
  await expect.element(page.getByText('暂无内容')).toBeVisible()
  lessons.count = 5
  const isLoaded = async () => {
    await act()
    return lesson(5).query()
  }
  await expect.poll(isLoaded, { interval: 300 }).not.toBeNull()
})

test('a list that failed offline loads with the network, or when its tab is shown', async () => {
  const lessons = new Lessons(25)
  lessons.isOnline = false
  show(lessons)
  await expect.element(page.getByText('暂无网络')).toBeVisible()
  const frame = document.body.firstElementChild as HTMLElement
  frame.style.display = 'none'
  lessons.isOnline = true
  eventBus.fire(new LinkStateEvent(true))
  await new Promise((resolve) => setTimeout(resolve, 100))
  // The network is back, but a hidden list does not use the event. Showing it is then enough,
  // without a second event.
  expect(lesson(1).query()).toBeNull()
  frame.style.display = ''
  await expect.element(lesson(1)).toBeVisible()

  lessons.isOnline = false
  await lessons.loadMore()
  lessons.isOnline = true
  // In a visible list, the same event also repeats a further page that failed, here lessons 11 to
  // 20.
  eventBus.fire(new LinkStateEvent(true))
  await expect.element(lesson(20)).toBeInTheDocument()
})
