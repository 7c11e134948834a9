/** How one ad does: its facts, and below them a card for each question about it. */

import { useEffect, useState } from 'react'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { PMPageLoading } from '#app/components/standard/standard_loading_widget.tsx'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import { AnalyseDetailBloc } from '#app/pages/analyze/detail/analyse_detail_bloc.ts'
import styles from '#app/pages/analyze/detail/analyse_detail_page.module.css'
import { AnalyseDetailLineRow } from '#app/pages/analyze/detail/row/line/analyse_detail_line_row.tsx'
import { AnalyseDetailRadarRow } from '#app/pages/analyze/detail/row/radar/analyse_detail_radar_row.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface AnalyseDetailPageProps {
  photoId?: number
  accountName?: string
}

export default function AnalyseDetailPage({ photoId = 0 }: AnalyseDetailPageProps) {
  const [bloc] = useState(() => new AnalyseDetailBloc(photoId))
  const answer = useNotifier(bloc.info)
  const load = () => unawaited(bloc.loadingData(), 'loading an ad and its figures')
  useEffect(load, [bloc])

  return (
    <PMNavigationWidget title="素材详情">
      {!answer && <PMPageLoading color="var(--color-blue)" />}
      {answer && !answer.data && (
        <PMEmptyPage type="NetworkError" title="请求失败" onRefresh={load} />
      )}
      {answer?.data && (
        <div className={styles.rows}>
          <AnalyseDetailLineRow manager={bloc.line} />
          <AnalyseDetailRadarRow manager={bloc.radar} />
        </div>
      )}
    </PMNavigationWidget>
  )
}
