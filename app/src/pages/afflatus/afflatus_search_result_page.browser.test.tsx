/*
 * Checks that a second search loads and shows its ads while the page of the first is still on its
 * way out. The server's reply is replaced by one with a single ad, and the pages are pushed onto
 * the shared appNavigator, which a NavigatorView draws.
 */
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import AfflatusSearchResultPage from '#app/pages/afflatus/afflatus_search_result_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { replyWith } from '#app/service/network/testing/reply.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

test('a search shows its results, though those of the last one are still leaving', async () => {
  replyWith({ result: 1, data: { inspiredAds: [{ photoId: 7, caption: '开服七天' }] } })
  // Each page of the list brings it again.
  const result = page.getByRole('figure', { name: '开服七天' }).first()
  const search = (searchKeyWords: string) => {
    const view = <AfflatusSearchResultPage searchKeyWords={searchKeyWords} />
    unawaited(appNavigator.push({ name: searchKeyWords, view }), searchKeyWords)
  }
  unawaited(appNavigator.push({ name: '/', view: 'search' }), 'the search page')
  search('手游')
  createRoot(document.body).render(<NavigatorView navigator={appNavigator} />)
  await expect.element(result).toBeVisible()

  // Nothing is awaited between the pop and the next push, so the new page starts while the old one
  // is still mounted.
  appNavigator.pop()
  search('开服')
  // The old page is gone when its words are.
  await expect.element(page.getByText('手游')).not.toBeInTheDocument()
  await expect.element(result).toBeVisible()
})
