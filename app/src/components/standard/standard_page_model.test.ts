import { beforeEach, expect, test } from 'vitest'
import { PMListDataSource } from '#app/components/standard/standard_page_model.ts'
import { type Answer, type CursorPage, serverFault } from '#app/service/network/server_call.ts'
import { unawaited } from '#toolkit/unawaited.ts'

type Page = Answer<CursorPage<string>>

/** Every request waits for the test to answer it. */
class Words extends PMListDataSource<string> {
  readonly asked: { from: string; isRefresh: boolean; answer: (page: Page) => void }[] = []

  protected override loadData(isRefresh: boolean, from: string) {
    return new Promise<Page>((answer) => this.asked.push({ from, isRefresh, answer }))
  }

  async loadFirst(page: Page) {
    const refreshed = this.refresh()
    this.asked.at(-1)?.answer(page)
    await refreshed
  }
}

const pageOf = (words: string, pCursor: string): Page => ({
  data: { items: words.split(' ').filter(Boolean), pCursor },
})

let words: Words
let seen: string[]

beforeEach(() => {
  words = new Words()
  seen = []
  words.content.listen(({ items, isLoading, noMore }) => {
    const state = isLoading ? 'loading' : noMore ? 'complete' : 'ready'
    seen.push([state, ...items].join(' '))
  })
})

test('adds page to page until there are no more; a refresh begins anew', async () => {
  await words.loadFirst(pageOf('a b', '2'))
  const more = Promise.all([words.loadMore(), words.loadMore()])
  words.asked[1]?.answer(pageOf('c', 'no_more'))
  await more
  await words.loadMore()
  expect(seen).toEqual(['loading', 'ready a b', 'loading a b', 'complete a b c'])

  await words.loadFirst(pageOf('', 'no_more'))
  expect(seen.slice(-2)).toEqual(['loading a b c', 'complete'])
  expect(words.asked).toMatchObject([
    { from: '', isRefresh: true },
    { from: '2', isRefresh: false },
    { from: '', isRefresh: true },
  ])
})

test('a page that a refresh has overtaken changes nothing, nor where the next one begins', async () => {
  await words.loadFirst(pageOf('old', 'old'))
  const late = words.loadMore()
  await words.loadFirst(pageOf('new', 'new'))
  words.asked[1]?.answer(pageOf('late', 'late'))
  await late
  expect(words.content.value).toMatchObject({ items: ['new'], noMore: false })
  unawaited(words.loadMore(), 'the next page')
  expect(words.asked.at(-1)?.from).toBe('new')
})

test('a failed page keeps the others and can be asked for again', async () => {
  await words.loadFirst(pageOf('a', '1'))
  const failed = words.loadMore()
  words.asked[1]?.answer({ failure: serverFault })
  await failed
  expect(words.content.value).toMatchObject({ failure: serverFault, items: ['a'] })
  unawaited(words.loadMore(), 'the next page')
  expect(words.asked.at(-1)?.from).toBe('1')
})
