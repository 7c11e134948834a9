/*
 * Mounts the whole Mine page and checks three things that depend on real layout: scrolling back to
 * the start, the place of the settings button, and when the films are asked for again. The tests
 * share the store, the navigator and the app state, and their pages stay mounted, so each test
 * sets its tab where it matters and searches its own screen where texts could repeat.
 */
import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { showMineList } from '#app/blocs/mine_tab.ts'
import { editorVideos } from '#app/pages/mine/bloc/mine_lists.ts'
import MinePage from '#app/pages/mine/mine_page.tsx'
import { getProjectDraftList } from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { updateMinePageSelectedIndex } from '#app/redux/actions.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { scrollerOf } from '#toolkit/scroller_of.ts'

// Keeps the real functions of the module but wraps them, so that a single one can be given a
// result below.
vi.mock('#app/pages/video_editor/editing/video_editor_db_utils.ts', { spy: true })

test('a list that is opened from elsewhere is scrolled back to its beginning', async () => {
  // Durations fall from 40 to 22, so "00:40" names the first draft and no other.
  const drafts = Array.from({ length: 19 }, (_, index) =>
    create(VideoProjectWrapperSchema, { projectId: BigInt(index), duration: 40 - index }),
  )
  vi.mocked(getProjectDraftList).mockResolvedValue(drafts)
  // Index 3 is the drafts tab.
  updateMinePageSelectedIndex(3)
  const screen = document.body.appendChild(document.createElement('div'))
  screen.style.cssText = 'position: fixed; inset: 0'
  createRoot(screen).render(<MinePage />)

  const card = page.getByText('00:40')
  await expect.element(card).toBeInTheDocument()
  const scroller = scrollerOf(card.element() as HTMLElement, 'y')
  scroller.scrollTop = 600
  // The card has to be out of sight above first, or the last check would hold without any
  // scrolling back.
  await expect.poll(() => card.element().getBoundingClientRect().bottom).toBeLessThan(0)
  showMineList('drafts')
  await expect.poll(() => card.element().getBoundingClientRect().top).toBeGreaterThan(100)
})

test('the settings are at the top, also on a phone that tells no insets', async () => {
  const screen = document.body.appendChild(document.createElement('div'))
  screen.style.cssText = 'position: fixed; inset: 0'
  createRoot(screen).render(<MinePage />)
  // The page of the test before is still in the document and has the same button, so the search is
  // limited to this screen.
  const settings = page.elementLocator(screen).getByLabelText('设置')
  await expect.poll(() => settings.element().getBoundingClientRect().top).toBe(8)
})

test('films are asked for again when the page or the app has been hidden, but not by one of them', async () => {
  updateMinePageSelectedIndex(0)
  // Counts the calls and answers them without loading anything.
  const renew = vi.spyOn(editorVideos, 'renew').mockResolvedValue()
  const screen = document.body.appendChild(document.createElement('div'))
  createRoot(screen).render(<MinePage />)
  const list = page.elementLocator(screen).getByText('你还没发布作品哦~')
  await expect.element(list).toBeVisible()
  expect(renew).not.toHaveBeenCalled()
  // Hides the screen and shows it again, as happens to a page that another one covers for a while.
  const cover = async () => {
    // The page learns it with the next frame.
    for (const display of ['none', '']) {
      screen.style.display = display
      // The second frame starts only when the first one, with its layout, is over.
      for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame)
    }
  }
  void appNavigator.push({ name: 'page', view: null })
  // The film page on top carries the very list it was opened from. Covering the tab with it must
  // not renew that list, while the plain page left after the pop must.
  void appNavigator.push({
    name: 'film',
    view: null,
    arguments: { videoDetailInterface: editorVideos },
  })
  await cover()
  expect(renew).not.toHaveBeenCalled()
  appNavigator.pop()
  await cover()
  expect(renew).toHaveBeenCalledOnce()
  // Forgets the calls but keeps the mocked result.
  renew.mockClear()
  appState.value = 'paused'
  expect(renew).not.toHaveBeenCalled()
  appState.value = 'resumed'
  expect(renew).toHaveBeenCalled()
})
