/** The loading and failure views of a course or a live lesson. */

import type { ComponentProps } from 'react'
import { FailurePage } from '#app/components/standard/failure_page.tsx'
import styles from '#app/pages/college/lesson_page_states.module.css'
import { ArticleItemSkeleton } from '#app/pages/home/widget/skeletons.tsx'
import { img } from '#app/utils/asset_utils.ts'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { SkeletonList } from '#app/widgets/skeleton/skeleton.tsx'

/**
 * Lays out a player area above a list, like the page that follows, so that less moves when the
 * content arrives. The back button is needed here because this view has no navigation bar, and
 * loading may take long.
 */
export const LoadingPageWidget = ({ onBack }: { onBack: () => void }) => (
  <div className={styles.loading}>
    <div className={styles.player}>
      <button type="button" aria-label="返回" onClick={onBack}>
        <img src={img('ic_back_desc')} alt="" width={40} height={40} />
      </button>
    </div>
    <div className={styles.list}>
      <SkeletonList>
        <ArticleItemSkeleton />
      </SkeletonList>
    </div>
  </div>
)

/**
 * Takes exactly the props of FailurePage and passes them through, adding a navigation bar around
 * it.
 */
export const LessonFailurePage = (props: ComponentProps<typeof FailurePage>) => (
  <QNavigationBar>
    <div className={styles.error}>
      <FailurePage {...props} />
    </div>
  </QNavigationBar>
)
