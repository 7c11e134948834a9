/** The page on which the user chooses industries. Each tap is saved at once. */

import { useEffect, useState } from 'react'
import { FailurePage } from '#app/components/standard/failure_page.tsx'
import { PMPageLoading } from '#app/components/standard/standard_loading_widget.tsx'
import { JobProfessionBloc } from '#app/pages/mine/bloc/job_profession_bloc.ts'
import styles from '#app/pages/mine/prefession_preference.module.css'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { drawEach } from '#toolkit/draw_each.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export default function PrefessionPreference() {
  // One bloc for each opening of the page, kept across renders. It holds the choices and saves
  // them; the page has no state of its own.
  const [bloc] = useState(() => new JobProfessionBloc())
  // With neither value the page is loading. A failure shows the button that loads again, and
  // professions show the choices.
  const { professions, failure } = useNotifier(bloc.choice)
  // The bloc never changes while the page is open, so this loads when the page opens and not after
  // each tap.
  useEffect(() => unawaited(bloc.requestProfessionInfo(), 'loading the industries'), [bloc])

  // The pressed state comes from the bloc's choice. A tap therefore shows as soon as toggle
  // changes it, and a refused save turns the button back without any code here.
  return (
    <QNavigationBar title="行业设置">
      <div className={styles.page}>
        <h2>选择你关注的行业:</h2>
        {!professions && !failure && <PMPageLoading />}
        {failure && <FailurePage failure={failure} onRetry={() => bloc.requestProfessionInfo()} />}
        {professions && (
          <div className={styles.professions}>
            {drawEach(professions, (profession) => (
              <button
                type="button"
                aria-pressed={profession.isSelected}
                onClick={() => bloc.toggle(profession)}
              >
                {profession.firstIndustryName}
              </button>
            ))}
          </div>
        )}
      </div>
    </QNavigationBar>
  )
}
