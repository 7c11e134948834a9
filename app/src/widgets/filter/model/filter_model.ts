/** Filters with their options, the choices made in them, and the request parameters of a choice. */

import type { ServerId } from '#toolkit/json_reader.ts'

/** An option without a value and without bounds, such as "全部", chooses nothing. */
export interface FilterOption {
  readonly label: string
  readonly value?: number | ServerId | undefined
  /** Bounds that depend on the day are getters: they are read anew for each request. */
  readonly start?: number | undefined
  readonly end?: number | undefined
}

interface FilterBase {
  /** The heading above the options, in a panel of several filters. */
  readonly title: string
  /** Undefined for filters whose options come from a provider. */
  readonly options?: readonly FilterOption[]
  /** Whether the options are folded while none is chosen, in a panel of several filters. */
  readonly collapsible?: boolean
}

export interface SimpleFilterModel extends FilterBase {
  readonly paramName: string
}

export interface RangeFilterModel extends FilterBase {
  readonly startParamName: string
  readonly endParamName: string
  /** Whether bounds can also be typed, between `minValue` and `maxValue`. */
  readonly rangeInputEnabled?: boolean
  readonly minValue?: number
  readonly maxValue?: number
}

export type FilterModel = SimpleFilterModel | RangeFilterModel

export interface FilterChoice {
  readonly filter: FilterModel
  readonly option: FilterOption
}

/** The choices by the keys of their filters. */
export type FilterChoices = ReadonlyMap<string, FilterChoice>

/** The filter's parameter name; "startTime-endTime" for two parameters. */
export const filterKey = (filter: FilterModel) =>
  'paramName' in filter ? filter.paramName : `${filter.startParamName}-${filter.endParamName}`

export const chosenOption = (choices: FilterChoices, filter: FilterModel) =>
  choices.get(filterKey(filter))?.option

export const choose = (
  choices: FilterChoices,
  filter: FilterModel,
  option: FilterOption,
): FilterChoices => new Map(choices).set(filterKey(filter), { filter, option })

export function forget(choices: FilterChoices, filters: readonly FilterModel[]): FilterChoices {
  const keys = filters.map(filterKey)
  return new Map([...choices].filter(([key]) => !keys.includes(key)))
}

/** Swaps bounds that the user has typed the wrong way round: no material would match them. */
export function inOrder({ filter, option }: FilterChoice): FilterChoice {
  const { start = Number.NEGATIVE_INFINITY, end = Number.POSITIVE_INFINITY } = option
  return { filter, option: start > end ? { ...option, start: end, end: start } : option }
}

export type FilterParams = Readonly<Record<string, number | ServerId>>

export function toParams({ filter, option }: FilterChoice): FilterParams {
  const params =
    'paramName' in filter
      ? { [filter.paramName]: option.value }
      : { [filter.startParamName]: option.start, [filter.endParamName]: option.end }
  const isSet = (param: [string, FilterOption['value']]): param is [string, number | ServerId] =>
    param[1] !== undefined
  return Object.fromEntries(Object.entries(params).filter(isSet))
}

export const isEmptyOption = (option: FilterOption | undefined) =>
  option?.value === undefined && option?.start === undefined && option?.end === undefined

/** All empty options are the same choice, and so is having chosen nothing. */
export function isSameOption(one: FilterOption | undefined, other: FilterOption | undefined) {
  if (isEmptyOption(one) || isEmptyOption(other)) return isEmptyOption(one) && isEmptyOption(other)
  return (['label', 'value', 'start', 'end'] as const).every(
    (name) => one?.[name] === other?.[name],
  )
}

/** The moment at which a day begins here, in milliseconds: 0 for today, -1 for yesterday. */
export function getDayTs(days: number): number {
  const now = new Date()
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days).getTime()
}
