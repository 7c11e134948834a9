/** Where a film comes from and how it is held; nothing applies before it is confirmed. */

import { moreFilterCount, type SortTabBloc } from '#app/blocs/sort_tab_bloc.ts'
import {
  type FilterCondition,
  type FilterInfo,
  unfiltered,
  videoFormats,
  videoSources,
} from '#app/model/filter_condition.ts'
import { ExpandedSection } from '#app/pages/afflatus/widget/expanded_section.tsx'
import styles from '#app/pages/afflatus/widget/panels.module.css'
import { useStream } from '#toolkit/use_stream.ts'

export function SearchFilterPanel({ bloc }: { bloc: SortTabBloc }) {
  const { applied, chosen } = useStream(bloc.state)
  const count = moreFilterCount(chosen)
  return (
    <ExpandedSection rows={4}>
      <div data-panel className={styles.more}>
        <Chips
          title="视频来源"
          options={videoSources}
          chosen={chosen.videoSource}
          onChoose={(videoSource) => bloc.choose({ videoSource })}
        />
        <Chips
          title="视频板式"
          options={videoFormats}
          chosen={chosen.videoFormat}
          onChoose={(videoFormat) => bloc.choose({ videoFormat })}
        />
        <div className={styles.buttons}>
          <button type="button" onClick={() => bloc.clearMore()}>
            重置
          </button>
          <button
            type="button"
            className={styles.confirm}
            data-idle={chosen === applied || undefined}
            onClick={() => bloc.confirm()}
          >
            {count ? `确定（已选${count}）` : '确定'}
          </button>
        </div>
      </div>
    </ExpandedSection>
  )
}

interface ChipsProps {
  title: string
  options: FilterCondition
  chosen: FilterInfo
  onChoose: (option: FilterInfo) => void
}

const Chips = ({ title, options, chosen, onChoose }: ChipsProps) => (
  <>
    <h3 className={styles.group}>{title}</h3>
    <div className={styles.chips}>
      {options.map((option) => (
        <button
          key={option.id}
          type="button"
          aria-pressed={option.id === chosen.id}
          onClick={() => onChoose(option.id === chosen.id ? unfiltered : option)}
        >
          {option.name}
        </button>
      ))}
    </div>
  </>
)
