/*
 * Plays sequences of taps on the filter bar and checks what the feed would be told. Each row
 * starts with the "more" panel open and ends with no panel open, with the expected labels in the
 * order of the tabs, and with the number of confirmations. A choice counts only once it is
 * confirmed; leaving a panel drops it.
 */
import { expect, test } from 'vitest'
import { choiceBehind, type FilterTab, SortTabBloc } from '#app/blocs/sort_tab_bloc.ts'
import { unfiltered } from '#app/model/filter_condition.ts'
import { updateAfflatusBgState } from '#app/redux/actions.ts'
import { store } from '#app/redux/store.ts'

const games = { name: '游戏', id: 1001n }
const puzzles = { name: '休闲益智', id: 100102n }
const spending = { name: '消耗金额', id: 5n }
const videoSource = { name: '墨匠', id: 2n }
const videoFormat = { name: '竖屏', id: 2n }

const tabs: readonly FilterTab[] = ['industry', 'sortOrder', 'more']

test.each<
  [what: string, use: (bar: SortTabBloc) => void, labels: (string | null)[], confirmations: number]
>([
  [
    'both levels of the industry',
    (bar) => {
      bar.choose({ firstIndustry: games })
      bar.confirm({ secondIndustry: puzzles })
    },
    ['休闲益智', null, null],
    1,
  ],
  [
    'a whole first level',
    (bar) => {
      bar.choose({ firstIndustry: games })
      bar.confirm({ secondIndustry: unfiltered })
    },
    ['游戏', null, null],
    1,
  ],
  [
    'no first level that was given up',
    (bar) => {
      // Closing the panel drops the games, so the later confirmation has no first level to fall
      // back on.
      bar.choose({ firstIndustry: games })
      bar.closeTab()
      bar.openTab('industry')
      bar.confirm({ secondIndustry: unfiltered })
    },
    [null, null, null],
    1,
  ],
  [
    'no source that was left for another panel',
    (bar) => {
      bar.choose({ videoSource })
      bar.openTab('sortOrder')
      bar.confirm({ sortOrder: spending })
    },
    [null, '消耗金额', null],
    1,
  ],
  [
    'the source that was confirmed last',
    (bar) => {
      bar.choose({ videoSource })
      bar.confirm()
      bar.openTab('more')
      // These changes are never confirmed, so the label still comes from the source applied
      // before.
      bar.choose({ videoSource: unfiltered, videoFormat })
      bar.closeTab()
    },
    [null, null, '筛选'],
    1,
  ],
  [
    'no source after a reset, even if its mark was taken away before',
    (bar) => {
      bar.choose({ videoSource })
      bar.confirm()
      bar.openTab('more')
      // Only the choice loses its mark here; the source is still applied. The reset therefore has
      // something to undo and confirms a second time.
      bar.choose({ videoSource: unfiltered })
      bar.clearMore()
    },
    [null, null, null],
    2,
  ],
  ['nothing after a reset of nothing', (bar) => bar.clearMore(), [null, null, null], 0],
])('the feed follows %s', (_, use, labels, confirmations) => {
  const bar = new SortTabBloc()
  let confirmed = 0
  bar.confirmations.subscribe(() => confirmed++)
  bar.openTab('more')
  // Any value but 0 will do, so that the 0 at the end proves a reset.
  updateAfflatusBgState(300)
  use(bar)
  const { applied, chosen, openedTab } = bar.state.value
  expect(tabs.map((tab) => choiceBehind(tab, applied))).toEqual(labels)
  expect(confirmed).toBe(confirmations)
  // No unconfirmed choice may be left for the next opening.
  expect(chosen).toEqual(applied)
  expect(openedTab).toBeNull()
  expect(store.getState().afflatusBgShow).toBe(0)
})
