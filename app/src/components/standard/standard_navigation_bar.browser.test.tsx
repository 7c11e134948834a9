/*
 * Mounts pages with a navigation bar in a real navigator and checks how they close and where title
 * and content stand. Each test gets a new navigator that already holds a first page, so a page
 * under test has something to go back to. `open` pushes without a transition and renders at once,
 * so positions can be measured directly afterwards.
 */
import { type ComponentProps, useState } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

let navigator: Navigator
let root: ReturnType<typeof createRoot>

beforeEach(() => {
  navigator = new Navigator()
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0; --inset-top: 40px'
  root = createRoot(frame)
  flushSync(() => root.render(<NavigatorView navigator={navigator} />))
  open(<p>首页</p>)
})
afterEach(() => {
  root.unmount()
  document.body.replaceChildren()
})

function open(view: React.ReactNode) {
  const settings = { name: 'page', view, transition: 'none' } as const
  flushSync(() => unawaited(navigator.push(settings), 'a page'))
}

test.each([
  ['PMNavigationWidget', PMNavigationWidget],
  ['QNavigationBar', QNavigationBar],
])('%s closes its page unless onBack refuses', async (_, Frame) => {
  // The closure reads this at each click, so the same page first refuses to close and then closes.
  let mayLeave = false
  open(<Frame onBack={() => mayLeave}>素材</Frame>)
  const back = page.getByRole('button', { name: '返回' })
  await back.click()
  expect(navigator.routes.value).toHaveLength(2)
  mayLeave = true
  await back.click()
  expect(navigator.routes.value).toHaveLength(1)
})

const right = <div style={{ width: 100 }}>保存</div>
const long = '标题特别长的时候会怎么显示呀'.repeat(3)
type Settings = Partial<ComponentProps<typeof PMNavigationWidget>>
/**
 * The bar is 390 px wide, so 195 is its middle, although the neighbours of the title differ in
 * width. On the right, the widget's 100 px and the default padding of 16 leave 274, and the long
 * title has to end 6 px before that.
 */
const places: [string, Settings, { left?: number; middle?: number; right?: number }][] = [
  ['in the middle of the bar', { title: '素材详情', rightWidget: right }, { middle: 195 }],
  ['between its neighbours', { title: long, rightWidget: right }, { left: 48, right: 268 }],
  ['at the left', { title: '素材详情', titleAlign: 'left', rightWidget: right }, { left: 48 }],
]

test.each(places)('the title stands %s', async (_, settings, expected) => {
  open(<PMNavigationWidget {...settings}>素材</PMNavigationWidget>)
  const title = page.getByRole('heading').element().getBoundingClientRect()
  const place = { left: title.left, middle: (title.left + title.right) / 2, right: title.right }
  for (const side of ['left', 'middle', 'right'] as const) {
    if (side in expected) expect(place[side]).toBeCloseTo(expected[side] ?? 0, 0)
  }
  // The frame sets a top inset of 40 px, and the title's middle lies 22 px below it.
  expect((title.top + title.bottom) / 2).toBeCloseTo(62, 0)
})

/**
 * The bar keeps no state for its arrow. A tap only hands over the opposite direction, so the page
 * has to store it and pass it back.
 */
function AccountPage() {
  const [arrowUp, setArrowUp] = useState(false)
  return (
    <PMNavigationWidget title="账户" arrowUp={arrowUp} onArrowTap={setArrowUp} transparent>
      <p style={{ margin: 0 }}>{arrowUp ? 'open' : 'closed'}</p>
    </PMNavigationWidget>
  )
}

test('a tap on the title reverses its arrow; a transparent bar covers the page', async () => {
  open(<AccountPage />)
  await page.getByRole('button', { name: '账户' }).click()
  const content = page.getByText('open').element()
  // The inset of 40 px does not move the content: under a transparent bar it begins at the very
  // top.
  expect(content.getBoundingClientRect().top).toBe(0)
})
