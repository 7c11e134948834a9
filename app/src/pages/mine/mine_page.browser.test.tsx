import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { showMineList } from '#app/blocs/mine_tab.ts'
import MinePage from '#app/pages/mine/mine_page.tsx'
import { getProjectDraftList } from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { updateMinePageSelectedIndex } from '#app/redux/actions.ts'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { scrollerOf } from '#toolkit/scroller_of.ts'

vi.mock('#app/pages/video_editor/editing/video_editor_db_utils.ts', { spy: true })

test('a list that is opened from elsewhere is scrolled back to its beginning', async () => {
  const drafts = Array.from({ length: 19 }, (_, index) =>
    create(VideoProjectWrapperSchema, { projectId: BigInt(index), duration: 40 - index }),
  )
  vi.mocked(getProjectDraftList).mockResolvedValue(drafts)
  updateMinePageSelectedIndex(3)
  const screen = document.body.appendChild(document.createElement('div'))
  screen.style.cssText = 'position: fixed; inset: 0'
  createRoot(screen).render(<MinePage />)

  const card = page.getByText('00:40')
  await expect.element(card).toBeInTheDocument()
  const scroller = scrollerOf(card.element() as HTMLElement, 'y')
  scroller.scrollTop = 600
  await expect.poll(() => card.element().getBoundingClientRect().bottom).toBeLessThan(0)
  showMineList('drafts')
  await expect.poll(() => card.element().getBoundingClientRect().top).toBeGreaterThan(100)
})

test('the settings are at the top, also on a phone that tells no insets', async () => {
  const screen = document.body.appendChild(document.createElement('div'))
  screen.style.cssText = 'position: fixed; inset: 0'
  createRoot(screen).render(<MinePage />)
  const settings = page.elementLocator(screen).getByLabelText('设置')
  await expect.poll(() => settings.element().getBoundingClientRect().top).toBe(8)
})
