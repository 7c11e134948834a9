/*
 * Builds a filter bar with three items and prints the parameters that the current choices amount
 * to. Each item names its filters and brings its own dropdown, and the choices are read from one
 * FilterOptionBloc that the bar receives. When its selected map changes, the page renders again,
 * turns each choice into an object with toParams and merges these into the printed one.
 */
import { useState } from 'react'
import { PMVDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { FilterOptionBloc } from '#app/widgets/filter/bloc/filter_option_bloc.ts'
import { FilterBar } from '#app/widgets/filter/filter_bar.tsx'
import { FilterBarItemWidget } from '#app/widgets/filter/filter_bar_item_widget.tsx'
import { FilterCascadeDropDownWidget } from '#app/widgets/filter/filter_cascade_dropdown_widget.tsx'
import { FilterMultiFiltersDropDownWidget } from '#app/widgets/filter/filter_multi_filters_dropdown_widget.tsx'
import type { FilterOptionProvider } from '#app/widgets/filter/filter_option_provider.ts'
import { FilterSingleDropDownWidget } from '#app/widgets/filter/filter_single_dropdown_widget.tsx'
import type { FilterBarModel } from '#app/widgets/filter/model/filter_bar_model.ts'
import { type FilterOption, getDayTs, toParams } from '#app/widgets/filter/model/filter_model.ts'
import { useNotifier } from '#toolkit/notifier.ts'

/**
 * Has neither a value nor a range, and opens several of the lists below.
 */
const all: FilterOption = { label: '全部' }

/**
 * start and end are getters, so getDayTs runs at each read and the range is not fixed when the
 * module loads. Seven days run from getDayTs(-7) to getDayTs(0). Copying such an option with a
 * spread would freeze both values.
 */
const lastDays = (days: number, label: string): FilterOption => ({
  label,
  get start() {
    return getDayTs(-days)
  },
  get end() {
    return getDayTs(0)
  },
})

const period = {
  title: '消耗时段',
  startParamName: 'startTime',
  endParamName: 'endTime',
  options: [lastDays(1, '昨日消耗'), lastDays(7, '近7日消耗'), lastDays(30, '近30日消耗')],
}
const industry = { title: '1行业', paramName: 'firstIndustryId' }
const subIndustry = { title: '2行业', paramName: 'secondIndustryId' }

/**
 * The order of the keys decides the values the provider hands out: 游戏 gets 1, 金融 gets 2. A name
 * inserted in between renumbers all that follow. An empty list leaves an industry with nothing but
 * '全部' below it.
 */
const industries: Record<string, string[]> = {
  游戏: ['角色扮演', '休闲益智', '策略', '竞速', '棋牌', '体育', '射击', '模拟经营', '音乐'],
  金融: ['银行', '保险'],
  电商: [],
  教育: ['语言培训'],
  汽车: [],
  旅游: [],
  房产: [],
  医疗: [],
  餐饮: [],
}
/**
 * Numbers the names upwards from `first`: ['银行', '保险'] with 200 gives the values 200 and 201.
 */
const numbered = (names: string[], first: number) =>
  names.map((label, index) => ({ label, value: first + index }))

const provider: FilterOptionProvider = {
  async getOptions({ level, parent }) {
    if (level === 0) return [all, ...numbered(Object.keys(industries), 1)]
    // Reached when the parent is '全部', which has no value. The test would also catch a value of 0,
    // so the numbering of industries has to start at 1.
    if (!parent?.value) return [{ label: '全部(默认)' }]
    // Children count from a hundred times the parent's value: 金融 is 2, so 银行 is 200 and 保险 is 201.
    // That leaves room for a hundred children before the next industry's range begins. '全部' on
    // this level carries the parent's own value, 2, and so means the whole industry.
    const children = numbered(industries[parent.label] ?? [], Number(parent.value) * 100)
    return [{ label: '全部', value: parent.value }, ...children]
  },
  getMaxOptionCount: () => 9,
}

/**
 * Options either carry a value, sent under paramName, or a start and end with a parameter name for
 * each. The cost ranges use the unit of their title, and '5000w+' has no end, which leaves it open
 * upwards.
 */
const more = [
  {
    title: '资产来源',
    paramName: 'platformSourceId',
    options: [all, ...numbered(['DSP本地上传', '墨匠', '帧工', '其他'], 1)],
  },
  {
    title: '消耗区间（万元）',
    startParamName: 'costTotalStart',
    endParamName: 'costTotalEnd',
    rangeInputEnabled: true,
    collapsible: true,
    options: [
      all,
      { label: '0-1w', start: 0, end: 1 },
      { label: '1-10w', start: 1, end: 10 },
      { label: '10-100w', start: 10, end: 100 },
      { label: '5000w+', start: 5000 },
    ],
  },
  {
    title: '点击率（%）',
    startParamName: 'adItemRatioStart',
    endParamName: 'adItemRatioEnd',
    rangeInputEnabled: true,
    collapsible: true,
    minValue: 0,
    maxValue: 100,
    options: [all, { label: '0-20%', start: 0, end: 20 }, { label: '20-40%', start: 20, end: 40 }],
  },
]

const periodItem: FilterBarModel = {
  defaultName: '昨日消耗',
  filters: [period],
  dropdown: <FilterSingleDropDownWidget filter={period} />,
}
const industryItem: FilterBarModel = {
  defaultName: '行业选择',
  filters: [industry],
  dropdown: (
    <FilterCascadeDropDownWidget
      firstFilter={industry}
      secondFilter={subIndustry}
      provider={provider}
    />
  ),
}
const moreItem: FilterBarModel = {
  defaultName: '筛选',
  filters: more,
  dropdown: <FilterMultiFiltersDropDownWidget filters={more} />,
}

export default function Filters() {
  // Created once, so the choices outlast the renders they cause.
  const [optionBloc] = useState(() => new FilterOptionBloc())
  const choices = useNotifier(optionBloc.selected)
  // One object for each chosen filter. They are merged in the map's order, so a later one wins if
  // two share a parameter name, and without choices an empty object is printed.
  const params = [...choices.values()].map(toParams)
  return (
    <>
      <FilterBar optionBloc={optionBloc}>
        <FilterBarItemWidget item={periodItem} />
        <FilterBarItemWidget item={industryItem} />
        <PMVDivider />
        <div style={{ width: 72 }}>
          <FilterBarItemWidget
            item={moreItem}
            iconSpacing={4}
            customIcon={{
              openIcon: <img src={imgNoX('ic_more_filter_expanded')} alt="" width={16} />,
              checkedIcon: (filters) => <b>{filters}</b>,
              normalIcon: <img src={imgNoX('ic_more_filter_normal')} alt="" width={16} />,
            }}
          />
        </div>
      </FilterBar>
      <Example title="toParams">
        <pre>{JSON.stringify(Object.assign({}, ...params), null, 2)}</pre>
      </Example>
    </>
  )
}
