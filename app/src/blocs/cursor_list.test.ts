/*
 * Feeds CursorList from a table of pages instead of a server, and compares the visible letters and
 * a status word after each call. Tests replace the table between calls to let the server change
 * its answers. The cases cover pages without items, cursors that repeat, and where a failed search
 * goes on.
 */
import { expect, test } from 'vitest'
import { CursorList } from '#app/blocs/cursor_list.ts'
import { type CursorPage, serverFault } from '#app/service/network/server_call.ts'

/**
 * The key is the cursor that is sent, with '' for the first page. A numeric key such as 1 matches
 * the cursor '1'.
 */
type Pages = Readonly<Record<string, readonly [items: string, pCursor: string]>>

/** A list of letters whose server has these pages, by their cursors. */
class Letters extends CursorList<string> {
  readonly asked: string[] = []

  constructor(public pages: Pages) {
    super()
  }

  /**
   * A cursor that is not in the table fails, which is how the tests make a page break off. The
   * items are spread into a new array for each answer, since CursorList remembers the place behind
   * a page by the identity of that array.
   */
  protected override async requestFrom(cursor: string) {
    this.asked.push(cursor)
    const page = this.pages[cursor]
    if (!page) return { failure: serverFault }
    const [items, pCursor] = page
    return { data: { items: [...items], pCursor } satisfies CursorPage<string> }
  }

  /**
   * Loading hides a failure, and a failure hides the end.
   */
  get shown() {
    const { items, noMore, failure, isLoading } = this.content.value
    return [items.join(''), isLoading ? 'loading' : failure ? 'failed' : noMore ? 'end' : 'more']
  }
}

// In the first row getNewData passes the empty page '' and stops at "a" with cursor '2';
// getMoreData then skips 2 and 3 and ends with "b". In the last row the empty cursor of page 1
// counts as "no_more", as it would otherwise ask for the first page again.
test.each<[what: string, pages: Pages, first: string[], next: string[]]>([
  [
    'are skipped wherever they are',
    { '': ['', '1'], 1: ['a', '2'], 2: ['', '3'], 3: ['', '4'], 4: ['b', 'no_more'] },
    ['a', 'more'],
    ['ab', 'end'],
  ],
  [
    'end the list with the last one',
    { '': ['a', '1'], 1: ['', 'no_more'] },
    ['a', 'more'],
    ['a', 'end'],
  ],
  [
    'end a list that has nothing else',
    { '': ['', '1'], 1: ['', 'no_more'] },
    ['', 'end'],
    ['', 'end'],
  ],
  [
    'end the list where they lead nowhere',
    { '': ['a', '1'], 1: ['', '1'] },
    ['a', 'more'],
    ['a', 'end'],
  ],
  ['end the list where they lead back', { '': ['', '1'], 1: ['', ''] }, ['', 'end'], ['', 'end']],
])('pages without items %s', async (_, pages, first, next) => {
  const letters = new Letters(pages)
  await letters.getNewData()
  expect(letters.shown).toEqual(first)
  await letters.getMoreData()
  expect(letters.shown).toEqual(next)
})

test('a server that repeats a page for ever shows it once', async () => {
  const letters = new Letters({ '': ['a', '1'], 1: ['b', '1'] })
  await letters.getNewData()
  await letters.getMoreData()
  // The cursor '1' has come before, and "b" is known by now, so this page counts as a repetition
  // and ends the list.
  await letters.getMoreData()
  expect(letters.shown).toEqual(['ab', 'end'])
  await letters.getNewData()
  expect(letters.shown).toEqual(['a', 'more'])
})

test('a server that sends the same cursor with each page is read to its end', async () => {
  const letters = new Letters({ '': ['a', '1'], 1: ['b', '1'] })
  await letters.getNewData()
  await letters.getMoreData()
  // One new letter is enough to keep a page, and it is added whole: "b" appears twice.
  letters.pages = { 1: ['bc', '1'] }
  await letters.getMoreData()
  expect(letters.shown).toEqual(['abbc', 'more'])
  letters.pages = { 1: ['d', 'no_more'] }
  await letters.getMoreData()
  expect(letters.shown).toEqual(['abbcd', 'end'])
})

test('a failure behind pages without items leaves the list as it was, to be tried again', async () => {
  const letters = new Letters({ '': ['a', '1'], 1: ['b', '2'], 2: ['', '3'] })
  await letters.getNewData()
  await letters.getMoreData()
  await letters.getMoreData()
  expect(letters.shown).toEqual(['ab', 'failed'])
  const whole = { ...letters.pages, 3: ['c', 'no_more'] } as const
  // This refresh gets as far as cursor '9' and fails. It must not move the place of the visible
  // list, which still leads to '3', where "c" is found below.
  letters.pages = { '': ['', '9'] }
  await letters.getNewData()
  expect(letters.shown).toEqual(['ab', 'failed'])
  letters.pages = whole
  await letters.getMoreData()
  expect(letters.shown).toEqual(['abc', 'end'])
})

test('a list gives up after many empty pages, and goes on from there with the next try', async () => {
  // Cursors 1 to 30 are empty. The first getMoreData gives up after 20 of them, 1 to 20; the
  // second asks 21 to 30 and then finds "b" at 31.
  const gap = Array.from({ length: 30 }, (_, page) => [page + 1, ['', `${page + 2}`]])
  const letters = new Letters({ '': ['a', '1'], ...Object.fromEntries(gap), 31: ['b', 'no_more'] })
  await letters.getNewData()
  await letters.getMoreData()
  expect(letters.shown).toEqual(['a', 'failed'])
  await letters.getMoreData()
  expect(letters.shown).toEqual(['ab', 'end'])
})

test('a list that begins with many empty pages is read with the next try', async () => {
  // Page 0 gets the key '', so the gap begins with the first page. The first try asks '' and 1 to
  // 19, the second goes on with 20.
  const gap = Array.from({ length: 30 }, (_, page) => [page || '', ['', `${page + 1}`]])
  const letters = new Letters({ ...Object.fromEntries(gap), 30: ['a', 'no_more'] })
  await letters.getNewData()
  expect(letters.shown).toEqual(['', 'failed'])
  await letters.tryAgain()
  expect(letters.shown).toEqual(['a', 'end'])

  // A server that has forgotten the cursor is asked from the beginning.
  const forgetful = new Letters({ '': ['', '1'] })
  await forgetful.getNewData()
  // This try asks for '1' again and fails, which resets the search, so the next one begins with
  // ''.
  await forgetful.tryAgain()
  forgetful.pages = { '': ['b', 'no_more'] }
  await forgetful.tryAgain()
  expect(forgetful.shown).toEqual(['b', 'end'])
})

test('a list without an end of empty pages fails, and a refresh stops the search', async () => {
  // Each cursor leads to a longer one: '', '1', '11', '111'. None comes twice, so only the limit
  // on empty pages ends the search.
  const endless = new Proxy({}, { get: (_, cursor: string) => ['', `${cursor}1`] }) as Pages
  const letters = new Letters(endless)
  await letters.getNewData()
  expect(letters.shown).toEqual(['', 'failed'])
  expect(letters.asked.length).toBeLessThan(30)

  letters.asked.length = 0
  const search = letters.getNewData()
  letters.pages = { '': ['a', 'no_more'] }
  await Promise.all([search, letters.getNewData()])
  expect(letters.shown).toEqual(['a', 'end'])
  // Once the refresh has begun, the older search stops after its first answer and never asks for
  // '1'.
  expect(letters.asked).toEqual(['', ''])
})
