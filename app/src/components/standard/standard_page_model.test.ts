/*
 * Drives a list source by hand to check which requests it makes and which models its listeners
 * see. `Words` holds each request open in `asked` until the test answers it, so answers can come
 * late or in another order. `seen` begins with the model from before the first request and then
 * collects what the stream reports, and `states` shortens these to texts such as 'loaded a b'.
 */
import { beforeEach, expect, test } from 'vitest'
import { PMListDataSource } from '#app/components/standard/standard_page_model.ts'
import { type Answer, serverFault } from '#app/service/network/server_call.ts'
import type { ListModel, ListResponse } from '#packages/bq_paging_core/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

type Page = Answer<ListResponse<string>>

/** A source whose requests wait for the test to answer them. */
class Words extends PMListDataSource<string> {
  readonly asked: { from: string; isRefresh: boolean; answer: (page: Page) => void }[] = []

  protected override loadData(isRefresh: boolean, from: string) {
    // The executor runs at once, so the request is in `asked` as soon as `loadData` is called.
    // `loadFirst` needs this, as it answers the last entry right after `refresh()` without
    // waiting.
    return new Promise<Page>((answer) => this.asked.push({ from, isRefresh, answer }))
  }

  async loadFirst(page: ListResponse<string>) {
    const refreshed = this.refresh()
    this.asked.at(-1)?.answer({ data: page })
    await refreshed
  }
}

let words: Words
let seen: ListModel<string>[]
const states = () => seen.map(({ state, data }) => [state, ...data].join(' '))

beforeEach(() => {
  words = new Words()
  seen = [words.model]
  words.modelStream.listen((model) => seen.push(model))
})

test('adds pages until the last one; a refresh starts again with the first', async () => {
  await words.loadFirst({ data: ['a', 'b'], hasMore: true, cursor: '2' })
  // Two calls during one request ask only once, and after `hasMore: false` a further call asks for
  // nothing. With the two refreshes, five calls therefore leave the three requests checked below.
  const more = Promise.all([words.loadMore(), words.loadMore()])
  words.asked[1]?.answer({ data: { data: ['c'], hasMore: false } })
  await more
  await words.loadMore()
  expect(states()).toEqual(['idle', 'loading', 'loaded a b', 'loading a b', 'loaded a b c'])

  await words.loadFirst({ hasMore: true })
  expect(states().slice(-2)).toEqual(['loading a b c', 'loaded'])
  expect(words.asked).toMatchObject([
    { from: '', isRefresh: true },
    { from: '2', isRefresh: false },
    { from: '', isRefresh: true },
  ])
})

test('a page that arrives after a refresh changes neither the list nor the cursor', async () => {
  await words.loadFirst({ data: ['old'], hasMore: true, cursor: 'old' })
  const late = words.loadMore()
  await words.loadFirst({ data: ['new'], hasMore: true, cursor: 'new' })
  // Entry 1 is the old `loadMore`; entry 2, the refresh, is already answered. If this page were
  // accepted, it would end the list.
  words.asked[1]?.answer({ data: { data: ['late'], hasMore: false } })
  await late
  expect(words.model).toMatchObject({ data: ['new'], hasMore: true })
  unawaited(words.loadMore(), 'the next page')
  expect(words.asked.at(-1)?.from).toBe('new')
})

test('a failed page keeps the others and can be asked for again', async () => {
  await words.loadFirst({ data: ['a'], hasMore: true, cursor: '1' })
  const failed = words.loadMore()
  words.asked[1]?.answer({ failure: serverFault })
  await failed
  expect(words.model).toMatchObject({
    state: 'error',
    data: ['a'],
    exception: { exception: serverFault },
  })
  unawaited(words.loadMore(), 'the next page')
  expect(words.asked.at(-1)?.from).toBe('1')
})

test('listeners see several changes as one, even if the last change throws', () => {
  const edit = (...data: string[]) => words.setModel({ ...words.model, data })
  expect(() =>
    words.beginModifyTransaction(() => {
      edit('a')
      words.beginModifyTransaction(() => edit('a', 'b'))
      expect(words.model.data).toEqual(['a', 'b'])
      // The inner transaction reports nothing by itself, and the error does not keep the outer one
      // from reporting: listeners get 'a b' once and never 'a' alone.
      throw new Error('stop')
    }),
  ).toThrow('stop')
  expect(states()).toEqual(['idle', 'loaded a b'])

  words.setModel({ ...words.model, data: [] })
  expect(words.model.state).toBe('loaded')
})
