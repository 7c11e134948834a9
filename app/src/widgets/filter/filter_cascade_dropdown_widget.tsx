/**
 * A panel of two filters side by side; the second lists the children of the first's option. Only a
 * tap on a child chooses, in both filters at once.
 */

import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMVDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import { CustomCupertinoScrollbar } from '#app/widgets/custom_scroll_bar.tsx'
import { useFilterBar } from '#app/widgets/filter/filter_bar.tsx'
import styles from '#app/widgets/filter/filter_cascade_dropdown_widget.module.css'
import { FilterOptionList } from '#app/widgets/filter/filter_option_list.tsx'
import type { FilterOptionProvider } from '#app/widgets/filter/filter_option_provider.ts'
import {
  choose,
  chosenOption,
  type FilterModel,
  type FilterOption,
} from '#app/widgets/filter/model/filter_model.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface FilterCascadeDropDownWidgetProps {
  firstFilter: FilterModel
  secondFilter: FilterModel
  provider: FilterOptionProvider
}

/**
 * Set as one value, so that the highlighted parent and the children beside it change in the same
 * render.
 */
interface Shown {
  readonly parents: readonly FilterOption[]
  readonly parent: FilterOption | undefined
  readonly children: readonly FilterOption[]
}

const rowHeight = 40

export function FilterCascadeDropDownWidget({
  firstFilter,
  secondFilter,
  provider,
}: FilterCascadeDropDownWidgetProps) {
  const { optionBloc, close } = useFilterBar()
  const selected = useNotifier(optionBloc.selected)
  const [shown, setShown] = useState<Shown>()
  // Shown only while nothing has loaded yet. When a later tap fails, the lists already on screen
  // stay.
  const [hasFailed, setHasFailed] = useState(false)
  // The initialiser runs once, so all loads of this panel share one object and can be compared
  // with each other.
  const [requests] = useState(() => new LatestRequest())

  const load = async (parent: FilterOption | undefined) => {
    const isNewest = requests.begin()
    setHasFailed(false)
    try {
      // The parents are fetched only by the first successful load; later taps reuse them and
      // request just the children.
      const parents = shown?.parents ?? (await provider.getOptions({ level: 0 }))
      const children = await provider.getOptions({ level: 1, parent })
      // Otherwise the children of an earlier tap could appear beside the parent of a later one.
      if (isNewest()) setShown({ parents, parent, children })
    } catch (error) {
      // A failure of an outdated load must not replace the state of the newer one. The error is
      // thrown on in either case, to reach `unawaited`.
      if (isNewest()) setHasFailed(true)
      throw error
    }
  }
  // Without an argument this loads the children of the option already chosen. If there is none,
  // the parent stays undefined and the provider is asked for level 1 without a parent.
  const show = (parent = chosenOption(selected, firstFilter)) =>
    unawaited(load(parent), 'loadInitData')
  // Lets the effect run once, on mounting, and still read the current choice without listing it as
  // a dependency.
  const showFirst = useEffectEvent(() => show())
  useLayoutEffect(() => showFirst(), [])

  if (!shown) {
    return (
      <div className={styles.missing}>
        {hasFailed ? (
          <PMActionButton height={32} width={83} title="刷新" onPressed={show} />
        ) : (
          <PMLoadingWidget color="var(--color-blue)" />
        )}
      </div>
    )
  }
  const { parents, parent, children } = shown
  // Between 4 and 8 rows: a largest level of 3 options gives 4 rows, or 160 pixels, and one of 12
  // gives 8 rows, or 320 pixels. The height stays the same when another parent brings a shorter
  // list.
  const rows = Math.min(8, Math.max(4, provider.getMaxOptionCount()))
  return (
    <div className={styles.levels} style={{ height: rows * rowHeight }}>
      <div className={styles.parents}>
        <CustomCupertinoScrollbar>
          <FilterOptionList options={parents} chosen={parent} onTap={show} />
        </CustomCupertinoScrollbar>
      </div>
      <PMVDivider />
      <div key={parent?.value} className={styles.children}>
        <FilterOptionList
          options={children}
          chosen={chosenOption(selected, secondFilter)}
          onTap={(child) => {
            // `choose` copies the map, so both choices are collected first and reach the bloc in
            // one call, together with the choices of the bar's other filters. Without a parent the
            // first filter keeps what it had.
            const withParent = parent ? choose(selected, firstFilter, parent) : selected
            optionBloc.applyAll(choose(withParent, secondFilter, child))
            close()
          }}
        />
      </div>
    </div>
  )
}
