/*
 * Renders the page and element observers in a real browser and checks what they record. For pages,
 * the navigator tells `loggerRouteObserver` of each change, and that calls the listeners which the
 * mounted page observers have registered for their route. For elements, the position of a card on
 * the screen decides. Records arrive later than the action that causes them, so the tests poll for
 * them.
 */
import type { ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { createRoot, type Root } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import { loggerRouteObserver } from '#app/logger/logger_route_observer.ts'
import { type ArrivedRecord, startRecordLog } from '#packages/bq_perf_base/testing/record_log.ts'
import { Navigator, type Route } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

let records: ArrivedRecord[]
let root: Root
beforeEach(() => {
  records = startRecordLog().records
  root = createRoot(document.body.appendChild(document.createElement('div')))
})
// Unmounting runs the effect cleanups, which take the page listeners off their routes.
afterEach(() => {
  root.unmount()
  document.body.replaceChildren()
})

function Page({ name, children }: { name: string; children?: ReactNode }) {
  return (
    <LoggerPageObserver pageName={name} params={{ of: name }}>
      {children ?? <p>{name}</p>}
    </LoggerPageObserver>
  )
}

test('a page is recorded when it opens and each time the user comes back to it', async () => {
  const navigator = new Navigator([loggerRouteObserver])
  const open = (name: string, view = <Page name={name} />, kind: Route['kind'] = 'page') =>
    unawaited(navigator.push({ name, view, kind, transition: 'none' }), name)
  const shown: unknown[] = []
  // Compares the whole list so far, not just the new ids, so a surplus record from an earlier step
  // fails too.
  const expectShows = async (...pageIds: string[]) => {
    shown.push(...pageIds)
    await expect.poll(() => records.map(({ identity }) => identity)).toEqual(shown)
  }
  root.render(<NavigatorView navigator={navigator} />)

  const onPageShow = vi.fn()
  // The three observers share one route. The outer one registers first because it renders its
  // listener before its children, hence `outer-1` before `inner-1`; the silent one calls
  // `onPageShow` and leaves no record.
  open(
    'outer',
    <Page name="outer">
      <Page name="inner" />
      <LoggerPageObserver pageName="silent" onPageShow={onPageShow}>
        <p />
      </LoggerPageObserver>
    </Page>,
  )
  await expectShows('outer-1', 'inner-1')

  open('next')
  await expectShows('next-1')
  // Closing a popup does not count as coming back, so `next-1` is not repeated. The replacing page
  // has the same name but is a new instance, which makes it `next-2`.
  open('dialog', <p />, 'popup')
  navigator.pop()
  unawaited(navigator.replace({ name: 'other', view: <Page name="next" /> }), 'other')
  await expectShows('next-2')

  open('last')
  await expectShows('last-1')
  // Two pages close in one go, and only the page on top at the end is shown again. It keeps its
  // ids, since the counter rises on mounting, not on each show.
  navigator.popUntil(({ name }) => name === 'outer')
  await expectShows('outer-1', 'inner-1')
  expect(onPageShow).toHaveBeenCalledTimes(2)
})

test('an element is recorded when a hundredth of it can be seen', async () => {
  const onShow = vi.fn()
  const card = (top: number, height = 200) => (
    <div style={{ position: 'fixed', top, height, width: 100 }} />
  )
  const expectShows = async (count: number, element: ReactNode) => {
    const view = (
      <>
        <LoggerElementObserver onShow={onShow}>{element}</LoggerElementObserver>
        <LoggerElementObserver element="CARD" storageKey="card-1" params={{ index: 1 }}>
          {element}
        </LoggerElementObserver>
      </>
    )
    // Without `flushSync` React could commit later, and the observer created below might come
    // before those it has to wait for.
    flushSync(() => root.render(view))
    // The browser calls all observers in one go, in the order of their creation.
    await new Promise((resolve) => new IntersectionObserver(resolve).observe(document.body))
    // An unchanged count passes at the first poll, so only the wait above gives a surplus call
    // time to show up.
    await expect.poll(() => onShow.mock.calls.length).toBe(count)
  }
  const bottom = window.innerHeight
  // One pixel of 200 is 0.5 percent, too little; the 4 pixels of the last step are 2 percent and
  // count.
  await expectShows(0, card(bottom - 1))
  await expectShows(0, card(0, 0))
  await expectShows(1, card(0))
  await expectShows(1, <p key="new">The same card, drawn anew</p>)
  await expectShows(1, card(bottom))
  await expectShows(2, card(bottom - 4))
  // The card came into sight twice, but its storage key lets only the first time through.
  expect(records).toEqual([
    expect.objectContaining({
      method: 'addElementShowEvent',
      action: 'CARD',
      params: '{"index":1}',
    }),
  ])
})

test('an entry of a list is recorded where another one has been seen', async () => {
  const show = (id: string) =>
    root.render(
      <LoggerElementObserver element="CARD" storageKey={id}>
        <p>{id}</p>
      </LoggerElementObserver>,
    )
  show('first')
  // The first entry must have been seen before the second takes its place. The new storage key
  // then mounts a fresh detector; the old one would notice no change in visibility.
  await expect.poll(() => records.length).toBe(1)
  show('second')
  await expect.poll(() => records.length).toBe(2)
})
