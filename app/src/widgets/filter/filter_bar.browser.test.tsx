/*
 * Runs the whole filter bar in a browser, inside a real navigator: bar items, the panels they
 * open, and the bloc that receives the choices. A test opens a panel by its item's name, taps or
 * types in it, and reads the resulting parameters from the bloc. The bloc, navigator and root are
 * made anew for each test, while the provider and its switches are shared. Buttons are found by
 * exact names, so a name also proves what an item shows.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { FilterOptionBloc } from '#app/widgets/filter/bloc/filter_option_bloc.ts'
import { FilterBar } from '#app/widgets/filter/filter_bar.tsx'
import { FilterBarItemWidget } from '#app/widgets/filter/filter_bar_item_widget.tsx'
import { FilterCascadeDropDownWidget } from '#app/widgets/filter/filter_cascade_dropdown_widget.tsx'
import { FilterMultiFiltersDropDownWidget } from '#app/widgets/filter/filter_multi_filters_dropdown_widget.tsx'
import { FilterSingleDropDownWidget } from '#app/widgets/filter/filter_single_dropdown_widget.tsx'
import type { FilterOption } from '#app/widgets/filter/model/filter_model.ts'
import { OptionChips } from '#app/widgets/option_chips.tsx'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { phoneScreen } from '#toolkit/screen.ts'
import { finger } from '#toolkit/testing/hand.ts'
import { textBox } from '#toolkit/testing/text_box.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const all = { label: '全部' }
const period = {
  title: '消耗时段',
  startParamName: 'startTime',
  endParamName: 'endTime',
  options: [
    { label: '昨日消耗', start: 6, end: 7 },
    { label: '近7日消耗', start: 0, end: 7 },
  ],
}
const industry = { title: '1行业', paramName: 'firstIndustryId' }
const subIndustry = { title: '2行业', paramName: 'secondIndustryId' }
const source = {
  title: '资产来源',
  paramName: 'source',
  options: [all, { label: '墨匠', value: 2 }],
}
const clickRatio = {
  title: '点击率（%）',
  startParamName: 'ratioStart',
  endParamName: 'ratioEnd',
  rangeInputEnabled: true,
  collapsible: true,
  minValue: 0,
  maxValue: 100,
  options: [all, { label: '20-40%', start: 20, end: 40 }],
}

/** The pending requests for children, by the name of their parent. */
const awaited = new Map<string, (children: FilterOption[]) => void>()
/**
 * Shared by the tests; one that switches it off must switch it on again.
 */
let isOnline = true
/**
 * Answers the top level at once but leaves the children of a parent pending, so that a test
 * decides in which order they arrive.
 */
const provider = {
  getOptions({ level, parent }: { level: number; parent?: FilterOption | undefined }) {
    if (!isOnline) return Promise.reject(new Error('data error'))
    if (level === 0) {
      return Promise.resolve([all, { label: '游戏', value: 1 }, { label: '金融', value: 2 }])
    }
    // Without a parent there is only the default child.
    if (!parent) return Promise.resolve([{ label: '全部(默认)' }])
    return new Promise<FilterOption[]>((resolve) => awaited.set(parent.label, resolve))
  },
  getMaxOptionCount: () => 2,
}

const items = [
  {
    defaultName: '昨日消耗',
    filters: [period],
    dropdown: <FilterSingleDropDownWidget filter={period} />,
  },
  {
    defaultName: '行业选择',
    filters: [industry],
    dropdown: (
      <FilterCascadeDropDownWidget
        firstFilter={industry}
        secondFilter={subIndustry}
        provider={provider}
      />
    ),
  },
  {
    defaultName: '筛选',
    filters: [source, clickRatio],
    dropdown: <FilterMultiFiltersDropDownWidget filters={[source, clickRatio]} />,
  },
]
/**
 * A checked item shows the number it is given, which then becomes part of the button's name, as in
 * "筛选 2".
 */
const icon = { openIcon: '', checkedIcon: (filters: number) => filters, normalIcon: '' }

let optionBloc: FilterOptionBloc
let navigator: Navigator
let root: ReturnType<typeof createRoot>

/**
 * The push is not awaited; `flushSync` has the page rendered by the time this returns.
 */
const open = (view: React.ReactNode) =>
  flushSync(() =>
    unawaited(navigator.push({ name: 'page', view, transition: 'none' }), 'opening a page'),
  )

beforeEach(() => {
  optionBloc = new FilterOptionBloc()
  navigator = new Navigator()
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0'
  root = createRoot(frame)
  flushSync(() => root.render(<NavigatorView navigator={navigator} />))
  // An empty page below the bar, so that going back has somewhere to lead.
  open(null)
  open(
    <FilterBar optionBloc={optionBloc}>
      {items.map((item) => (
        <FilterBarItemWidget key={item.defaultName} item={item} customIcon={icon} />
      ))}
    </FilterBar>,
  )
})
afterEach(() => {
  root.unmount()
  document.body.replaceChildren()
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const isChosen = (name: string) => button(name).element().ariaPressed === 'true'
/**
 * Merges the parameters of several filters into one object, as a request would carry them.
 */
const params = (...keys: string[]) =>
  Object.assign({}, ...keys.map((key) => optionBloc.getSelectedOptionParamsMap(key)))
/**
 * Polls, so that the panel may take a moment to leave.
 */
const panelCloses = () => expect.poll(() => page.getByRole('region').elements()).toEqual([])

test('a tap in a list chooses, names the item and closes the panel', async () => {
  await button('昨日消耗').click()
  await button('近7日消耗').click()
  // A start of 0 is a bound like any other and must not be dropped.
  expect(params('startTime-endTime')).toEqual({ startTime: 0, endTime: 7 })
  await panelCloses()
  // The chosen label replaces the default name, and focus returns to the item that opened the
  // panel.
  await expect.element(button('近7日消耗 1')).toHaveFocus()
})

test.each([
  ['a tap beside it', () => finger.tap(200, 700)],
  ['the back key', () => navigator.maybePop()],
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ['a second tap on its item', () => button('筛选').click()],
  [
    'another page',
    async () => {
      // Covers the bar with a page and comes back; the panel must not be open on return.
      open('next')
      flushSync(() => navigator.pop())
    },
  ],
])('%s closes a panel, and nothing is chosen', async (_, leave) => {
  await button('筛选').click()
  // Marks the option in the panel only. Were it applied at once, the empty bloc expected below
  // would fail.
  await button('墨匠').click()
  await leave()
  await panelCloses()
  expect(optionBloc.selected.value.size).toBe(0)
})

test('typed bounds and tapped ones show the same choice, which counts when confirmed', async () => {
  await button('筛选').click()
  await button('点击率（%）').click()
  await button('20-40%').click()
  const lowest = page.getByLabelText('最低值')
  const highest = page.getByLabelText('最高值')
  // Tapping a preset fills both fields with its bounds.
  expect([lowest, highest].map((field) => (field.element() as HTMLInputElement).value)).toEqual([
    '20',
    '40',
  ])

  // The caret stays in its place when an edit is refused.
  await userEvent.click(highest)
  // From "40" with the caret after the 4: "9" would make 490 and is refused, "x" is filtered out,
  // and the dot and the 5 then give "4.50". A caret that jumped to the end would put the 5
  // elsewhere.
  await userEvent.keyboard('{Home}{ArrowRight}9x.5')
  await expect.element(highest).toHaveValue('4.50')
  // Text from an input method is checked when its composition ends.
  await userEvent.clear(lowest)
  await cdp().send('Input.imeSetComposition', { text: 'shi', selectionStart: 3, selectionEnd: 3 })
  // Letters stay while the composition runs, since changing the field now would disturb the input
  // method.
  await expect.element(lowest).toHaveValue('shi')
  await cdp().send('Input.insertText', { text: '十7' })
  await expect.element(lowest).toHaveValue('7')
  await userEvent.clear(lowest)
  await userEvent.type(lowest, '.')
  await expect.element(lowest).toHaveValue('0.')
  // The bounds are now 0 and 4.5, so the preset no longer matches.
  expect(isChosen('20-40%')).toBe(false)
  await button('墨匠').click()
  // Both edits are still a draft until the confirming tap.
  expect(params('source', 'ratioStart-ratioEnd')).toEqual({})
  await button('确定').click()
  expect(params('source', 'ratioStart-ratioEnd')).toEqual({
    source: 2,
    ratioStart: 0,
    ratioEnd: 4.5,
  })
  await panelCloses()

  await button('筛选 2').click()
  // The bloc keeps a number, so the typed "4.50" comes back without its last zero.
  await expect.element(highest).toHaveValue('4.5')
  await button('重置').click()
  await expect.element(highest).toHaveValue('')
  // Resetting reaches the bloc without a confirming tap, and the panel stays open.
  expect(optionBloc.selected.value.size).toBe(0)
  await expect.element(button('确定')).toBeVisible()
})

test('no option is larger than its button, however long or large its text is', async () => {
  // Labels of different lengths, the longest of which may need to wrap or shrink.
  const labels = ['服务商支付的全部素材', '本地上传', '从其他平台导入的素材']
  const filter = { ...source, options: labels.map((label, value) => ({ label, value })) }
  open(
    <FilterBar optionBloc={optionBloc}>
      <FilterBarItemWidget
        item={{
          defaultName: '来源',
          filters: [filter],
          dropdown: (
            <>
              <OptionChips title="素材" names={labels} marked={-1} onTap={() => {}} />
              <FilterMultiFiltersDropDownWidget filters={[filter]} />
            </>
          ),
        }}
        customIcon={icon}
      />
    </FilterBar>,
  )
  await button('来源').click()
  for (const label of labels) {
    await expect.element(button(label).first()).toBeVisible()
    // Once among the chips and once in the panel, so both kinds of button are measured.
    expect(button(label).elements()).toHaveLength(2)
    for (const option of button(label).elements()) {
      // Compares the button's box with the space its text really takes.
      const [room, text] = [option.getBoundingClientRect(), textBox(option)]
      expect(room.width, label).toBeGreaterThanOrEqual(text.width)
      expect(room.height, label).toBeGreaterThanOrEqual(text.height)
    }
  }
})

test('the keyboard leaves the field in sight', async () => {
  // The screen is shared by the whole app, so later tests need the old value back.
  const before = phoneScreen.value
  onTestFinished(() => {
    phoneScreen.value = before
  })
  await button('筛选').click()
  await button('点击率（%）').click()
  const field = page.getByLabelText('最高值')
  await field.click()
  const boxOf = (element: Element) => element.getBoundingClientRect()
  const end = boxOf(field.element()).bottom
  // Just high enough for the keyboard's upper edge to meet the lower edge of the field. The field
  // itself stays uncovered, but the confirm button below it has to move up.
  const keyboard = Math.round(window.innerHeight - end)
  flushSync(() => {
    phoneScreen.value = { ...before, height: window.innerHeight, keyboard }
  })
  const { top } = boxOf(button('确定').element())
  // Proves that the button has moved; otherwise the next check would hold without any keyboard.
  expect(top).toBeLessThan(end)
  expect(boxOf(field.element()).bottom).toBeLessThanOrEqual(top)
})

test('the panel offers a retry only after its options have failed to load', async () => {
  let answer = (_options: FilterOption[]) => {}
  // Stays pending until `answer` is called, which holds the panel in its loading state.
  const asking = new Promise<FilterOption[]>((resolve) => {
    answer = resolve
  })
  // Only the first request is replaced. The one for the children reaches the provider and gets its
  // default option.
  const getOptions = vi.spyOn(provider, 'getOptions').mockReturnValueOnce(asking)
  onTestFinished(() => getOptions.mockRestore())
  await button('行业选择').click()
  await expect.element(page.getByRole('progressbar')).toBeVisible()
  // Still loading is not a failure.
  expect(button('刷新').elements()).toEqual([])
  answer([all])
  await expect.element(button('全部(默认)')).toBeVisible()
})

test('the children of an earlier tap never stand beside a later parent', async () => {
  isOnline = false
  await button('行业选择').click()
  // This attempt fails as well, and the retry must be offered again.
  await button('刷新').click()
  isOnline = true
  await button('刷新').click()
  await button('游戏').click()
  await button('金融').click()
  // The later parent is answered first, the earlier one only after its children are in place.
  awaited.get('金融')?.([{ label: '银行', value: 21 }])
  await expect.element(button('银行')).toBeVisible()
  awaited.get('游戏')?.([{ label: '策略', value: 11 }])
  // Nothing should change, so there is nothing to poll for; the pause gives a late answer time to
  // show up wrongly.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect([isChosen('金融'), isChosen('游戏')]).toEqual([true, false])
  await button('银行').click()
  expect(params('firstIndustryId', 'secondIndustryId')).toEqual({
    firstIndustryId: 2,
    secondIndustryId: 21,
  })
  // The item lists only the first of the two filters, so it takes that label and counts one.
  await expect.element(button('金融 1')).toBeVisible()
})
