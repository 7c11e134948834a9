/** The tab of the inspiration page with cases, which are successful ads. */

import { useEffect, useState } from 'react'
import { CaseRow } from '#app/pages/afflatus/case_row.tsx'
import { CaseBloc } from '#app/pages/home/bloc/article_lists.ts'
import { CaseSkeleton } from '#app/pages/home/widget/skeletons.tsx'
import { PagedListView } from '#app/widgets/paged_list_view.tsx'
import { SkeletonList } from '#app/widgets/skeleton/skeleton.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

export function CaseList() {
  // Made once for each mount and kept over renders. A new mount starts with a new bloc and loads
  // the cases again.
  const [cases] = useState(() => new CaseBloc())
  // Starts the first load. PagedListView gets the same bloc, so what is loaded here is what it
  // draws, with the skeleton as its loading view.
  useEffect(() => unawaited(cases.getNewData(), 'loading the cases'), [cases])
  return (
    <PagedListView
      list={cases}
      canRefresh
      loading={
        <SkeletonList>
          <CaseSkeleton />
        </SkeletonList>
      }
    >
      {(article, index) => <CaseRow article={article} index={index} />}
    </PagedListView>
  )
}
