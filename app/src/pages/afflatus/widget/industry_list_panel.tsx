/** The panel of industries on two levels. Only a choice on the second level changes the feed. */

import { useLayoutEffect, useRef } from 'react'
import type { SortTabBloc } from '#app/blocs/sort_tab_bloc.ts'
import styles from '#app/pages/afflatus/widget/panels.module.css'
import { industries } from '#app/service/network/industry_list_util.ts'
import { CustomCupertinoScrollbar } from '#app/widgets/custom_scroll_bar.tsx'
import { ExpandedSection } from '#app/widgets/expanded_section.tsx'
import { drawEach } from '#toolkit/draw_each.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/**
 * The height in pixels that the first scroll position counts on. Rows of another height would make
 * the panel open at the wrong place.
 */
const rowHeight = 40

/**
 * A tap on the first level sets what is chosen, and with it the second level shown here. A tap on
 * the second level confirms both levels together.
 */
export function IndustryListPanel({ bloc }: { bloc: SortTabBloc }) {
  const all = useNotifier(industries)
  const { applied, chosen } = useNotifier(bloc.state)
  // Falls back to the first industry if the chosen id is not in the list. With an empty list it is
  // undefined, and the second level stays empty.
  const shown = all.find(({ id }) => id === chosen.firstIndustry.id) ?? all[0]

  const firstLevel = useRef<HTMLElement>(null)
  // Holds the industry shown at the first render. Later taps do not change it, so they do not make
  // the first level jump.
  const start = useRef(shown)
  useLayoutEffect(() => {
    // Compared by identity, not by id. The industry at index 3 gives 120; one that is not in the
    // list gives -1 and so -40, which the browser takes as 0.
    const place = start.current ? all.indexOf(start.current) : 0
    if (firstLevel.current) firstLevel.current.scrollTop = place * rowHeight
  }, [all])

  // The key on the second level builds it anew for another industry, so it starts at its top. Its
  // rows compare both ids, so a row is pressed under the applied first level alone.
  return (
    <ExpandedSection rows={8}>
      <div data-panel className={styles.industries}>
        <div className={styles.firstLevel}>
          <CustomCupertinoScrollbar ref={firstLevel}>
            {drawEach(all, (industry) => (
              <button
                type="button"
                className={styles.row}
                aria-pressed={industry === shown}
                onClick={() => bloc.choose({ firstIndustry: industry })}
              >
                {industry.name}
              </button>
            ))}
          </CustomCupertinoScrollbar>
        </div>
        <div key={shown?.id} className={styles.secondLevel}>
          {shown &&
            drawEach(shown.children, (industry) => (
              <button
                type="button"
                className={styles.row}
                aria-pressed={
                  shown.id === applied.firstIndustry.id && industry.id === applied.secondIndustry.id
                }
                onClick={() => bloc.confirm({ firstIndustry: shown, secondIndustry: industry })}
              >
                {industry.name}
              </button>
            ))}
        </div>
      </div>
    </ExpandedSection>
  )
}
