/** The page of one ad: its data, and below them a card for each kind of figures. */

import { useEffect, useState } from 'react'
import { FailurePage } from '#app/components/standard/failure_page.tsx'
import { PMPageLoading } from '#app/components/standard/standard_loading_widget.tsx'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import type { AnalyseDetailInfoModel } from '#app/model/analyse_model.ts'
import { AnalyseDetailBloc } from '#app/pages/analyze/detail/analyse_detail_bloc.ts'
import { AnalyseDetailHeaderInfo } from '#app/pages/analyze/detail/analyse_detail_header_info.tsx'
import styles from '#app/pages/analyze/detail/analyse_detail_page.module.css'
import { DetailSections } from '#app/pages/analyze/detail/detail_sections.ts'
import { AnalyseDetailFunnelRow } from '#app/pages/analyze/detail/row/funnel/analyse_detail_funnel_row.tsx'
import { AnalyseDetailLineRow } from '#app/pages/analyze/detail/row/line/analyse_detail_line_row.tsx'
import { AnalyseDetailRadarRow } from '#app/pages/analyze/detail/row/radar/analyse_detail_radar_row.tsx'
import { AnalyseDetailTabRow } from '#app/pages/analyze/detail/row/tab/analyse_detail_tab_row.tsx'
import { TabScrollBar } from '#app/widgets/tab_scrollbar.tsx'
import type { ServerId } from '#toolkit/json_reader.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { PageScroller } from '#toolkit/page_scroller.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Both may be left out, in which case the page uses the id 0 and an empty name.
 */
interface AnalyseDetailPageProps {
  photoId?: ServerId
  accountName?: string
}

export default function AnalyseDetailPage({
  photoId = 0n,
  accountName = '',
}: AnalyseDetailPageProps) {
  // Created once and kept while the page is mounted; a later change of `photoId` would not replace
  // it.
  const [bloc] = useState(() => new AnalyseDetailBloc(photoId))
  const answer = useNotifier(bloc.info)
  // Loading starts after the first rendering, which shows the spinner because `info` is still
  // null. An effect must not return a promise, so it goes through `unawaited`.
  useEffect(() => unawaited(bloc.loadingData(), 'loading an ad and its figures'), [bloc])

  // A retry sets `info` to null again, so the failure gives way to the spinner until the new
  // answer arrives.
  return (
    <PMNavigationWidget title="素材详情">
      {!answer && <PMPageLoading color="var(--color-blue)" />}
      {answer?.failure && (
        <FailurePage failure={answer.failure} title="请求失败" onRetry={() => bloc.loadingData()} />
      )}
      {answer?.data && (
        <Material info={answer.data} bloc={bloc} photoId={photoId} accountName={accountName} />
      )}
    </PMNavigationWidget>
  )
}

/**
 * The order must match that of the cards in `Material`, since tabs and sections are linked by
 * their place.
 */
const titles = ['数据概览', '效果数据', '行为数据', '资产利用率']

interface MaterialProps {
  photoId: ServerId
  info: AnalyseDetailInfoModel
  accountName: string
  bloc: AnalyseDetailBloc
}

function Material({ photoId, info, accountName, bloc }: MaterialProps) {
  // Belongs to this mounting of the page's content, so a reload that unmounts it starts with new
  // sections.
  const [sections] = useState(() => new DetailSections())
  // What `followScroll` returns becomes the cleanup of the effect. React sets refs before it runs
  // effects, so `list` is already there.
  useEffect(() => sections.followScroll(), [sections])
  return (
    <PageScroller
      scroll={sections.scroll}
      header={<AnalyseDetailHeaderInfo infoModel={info} accountName={accountName} />}
      bar={
        <TabScrollBar
          titles={titles}
          section={sections.current}
          onTap={(section) => sections.jumpTo(section)}
        />
      }
    >
      <div
        ref={(list) => {
          // The braces keep the callback from returning the element, as React may take a returned
          // value for a cleanup. React passes null when the list is removed.
          sections.list = list
        }}
        className={styles.sections}
      >
        <AnalyseDetailFunnelRow manager={bloc.overview} />
        <AnalyseDetailLineRow manager={bloc.line} />
        <AnalyseDetailRadarRow manager={bloc.radar} />
        <AnalyseDetailTabRow photoId={photoId} />
      </div>
    </PageScroller>
  )
}
