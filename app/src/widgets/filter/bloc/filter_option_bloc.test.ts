/*
 * Checks how choices become request parameters, when listeners are told, and which options count
 * as the same. The bloc is used without any view: an option is applied to a filter, then the
 * parameters are read back by the filter's key. Some cases replace the clock and the time zone,
 * which are put back after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { FilterOptionBloc } from '#app/widgets/filter/bloc/filter_option_bloc.ts'
import {
  type FilterOption,
  getDayTs,
  isSameOption,
} from '#app/widgets/filter/model/filter_model.ts'

const source = { title: '资产来源', paramName: 'source' }
const period = { title: '消耗时段', startParamName: 'startTime', endParamName: 'endTime' }
/**
 * A range is stored under both of its parameter names, joined by a hyphen.
 */
const key = 'startTime-endTime'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

// Bounds in the wrong order are swapped, a missing bound is left out, and an option with neither
// bound asks for nothing. A `value` means nothing to a range.
test.each<[FilterOption, object]>([
  [{ label: '全部' }, {}],
  [
    { label: '1-10w', start: 1, end: 10 },
    { startTime: 1, endTime: 10 },
  ],
  [
    { label: 'custom', start: 50, end: 10 },
    { startTime: 10, endTime: 50 },
  ],
  [{ label: '5000w+', start: 5000 }, { startTime: 5000 }],
  [{ label: '0', value: 0 }, {}],
])('%o of a range asks for %o', (option, params) => {
  const bloc = new FilterOptionBloc()
  bloc.applyOption(period, option)
  expect(bloc.getSelectedOptionParamsMap(key)).toEqual(params)
})

test('each choice notifies; clearing an empty filter does not', () => {
  const bloc = new FilterOptionBloc()
  const told = vi.fn()
  bloc.selected.listen(told)
  // Zero is a real choice here and must reach the request.
  const none = { label: '无', value: 0 }
  bloc.applyOption(source, none)
  bloc.applyOption(source, none)
  bloc.clear([period])
  // The period was never chosen, so the count stays at the two applied options.
  expect(told).toHaveBeenCalledTimes(2)
  expect(bloc.getSelectedOptionParamsMap('source')).toEqual({ source: 0 })
  bloc.clear([source, period])
  expect(told).toHaveBeenCalledTimes(3)
  expect(bloc.getSelectedOptionParamsMap('source')).toEqual({})
})

test('the last days move on at midnight, even on days with a clock change', () => {
  // Clocks go back there on 25 October 2026, so one of these days has 25 hours. Going back 7 * 24
  // hours from midnight would end at 01:00 on the 20th.
  vi.stubEnv('TZ', 'Europe/Berlin')
  const bloc = new FilterOptionBloc()
  bloc.applyOption(period, {
    label: '近7日消耗',
    // Getters, because the option is applied once and its bounds must follow the clock at each
    // request.
    get start() {
      return getDayTs(-7)
    },
    get end() {
      return getDayTs(0)
    },
  })
  const days = () =>
    Object.values(bloc.getSelectedOptionParamsMap(key)).map((time) =>
      new Date(Number(time)).toString().slice(4, 21),
    )
  vi.setSystemTime(new Date(2026, 9, 27, 23, 59, 59))
  expect(days()).toEqual(['Oct 20 2026 00:00', 'Oct 27 2026 00:00'])
  vi.setSystemTime(new Date(2026, 9, 28, 0, 0, 1))
  expect(days()).toEqual(['Oct 21 2026 00:00', 'Oct 28 2026 00:00'])
})

// No choice equals an option without bounds or value. A custom range differs from a preset even
// with equal bounds, and equal labels do not make different values the same.
test.each<[FilterOption | undefined, FilterOption | undefined, boolean]>([
  [undefined, { label: '全部' }, true],
  [{ label: 'custom' }, { label: '全部' }, true],
  [undefined, { label: '0-1w', start: 0, end: 1 }, false],
  [{ label: 'custom', start: 1, end: 10 }, { label: '1-10w', start: 1, end: 10 }, false],
  [{ label: '其他', value: 4 }, { label: '其他', value: 4 }, true],
  [{ label: '全部', value: 1 }, { label: '全部', value: 2 }, false],
])('%o and %o are the same choice: %s', (one, other, isSame) =>
  expect(isSameOption(one, other)).toBe(isSame),
)
