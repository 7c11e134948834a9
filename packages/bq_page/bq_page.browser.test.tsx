/*
 * Follows pages through tabs, navigation and app states, and compares the exact order in which a
 * monitor hears of their steps. The monitor writes to one shared list, which is emptied after each
 * comparison, so every expectation covers only what happened since the last one.
 */
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { BQPage, observePages, PageTab } from '#packages/bq_page/index.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const events: string[] = []
const tell = (event: string) => (page?: { pageInfo: { name: string } }) => {
  events.push(page ? `${event} ${page.pageInfo.name}` : event)
}
const monitor = {
  onPageInit: tell('init'),
  onPageAppear: tell('appear'),
  // Monitors are handed the page for these steps as well; the wrapper drops it, so the list holds
  // a bare 'focus'.
  onPageFocus: () => tell('focus')(),
  onPageUnFocus: () => tell('unfocus')(),
  onPageDisappear: tell('disappear'),
  onPageDestroy: tell('destroy'),
}
/**
 * Throws in one step and is silent in the others, so that nothing is listed twice.
 */
const broken = {
  ...monitor,
  onPageAppear: () => {
    throw new Error('broken monitor')
  },
  onPageInit() {},
  onPageFocus() {},
  onPageUnFocus() {},
  onPageDisappear() {},
  onPageDestroy() {},
}

async function expectEvents(...expected: string[]) {
  // Waits for the whole list, since rendering and effects come later than the change that causes
  // them.
  await expect.poll(() => events).toEqual(expected)
  events.length = 0
}

const selected = new Notifier('home')

function Tabs() {
  const current = useNotifier(selected)
  return ['home', 'creation'].map((name) => (
    <PageTab key={name} isSelected={name === current}>
      <BQPage name={name}>{name}</BQPage>
    </PageTab>
  ))
}

test('the monitors hear of each page, step by step', async () => {
  const report = vi.spyOn(globalThis, 'reportError').mockReturnValue()
  // The broken monitor comes first, so its error would keep the second from hearing if it were not
  // caught.
  observePages(broken, monitor)
  const navigator = new Navigator()
  const open = (name: string, kind: 'page' | 'popup' = 'page') =>
    unawaited(navigator.push({ name, view: <BQPage name={name}>{name}</BQPage>, kind }), name)

  unawaited(navigator.push({ name: '/', view: <Tabs /> }), 'tabs')
  createRoot(document.body).render(<NavigatorView navigator={navigator} />)
  // The unselected tab is created but not visible, so it stops after 'init'.
  await expectEvents('init home', 'appear home', 'focus', 'init creation')
  expect(report).toHaveBeenCalledOnce()

  selected.value = 'creation'
  await expectEvents('unfocus', 'disappear home', 'appear creation', 'focus')

  open('next')
  await expectEvents('unfocus', 'disappear creation', 'init next', 'appear next', 'focus')

  appState.value = 'inactive'
  // An inactive app still shows its page, which loses only the focus; 'paused' hides it as well.
  await expectEvents('unfocus')
  appState.value = 'paused'
  await expectEvents('disappear next')
  appState.value = 'resumed'
  await expectEvents('appear next', 'focus')

  navigator.pop()
  // The tab was kept below the page, so it appears again without a second 'init'.
  await expectEvents('appear creation', 'focus', 'unfocus', 'disappear next', 'destroy next')
})
