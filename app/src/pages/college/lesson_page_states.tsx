/** What a course or a live lesson shows while it is loading, and when it has not come. */

import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import styles from '#app/pages/college/lesson_page_states.module.css'
import { ArticleItemSkeleton } from '#app/pages/home/widget/skeletons.tsx'
import { img } from '#app/utils/asset_utils.ts'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { SkeletonList } from '#app/widgets/skeleton/skeleton.tsx'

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

export const NetworkErrorPageWidget = ({ onRetry }: { onRetry: () => void }) => (
  <QNavigationBar>
    <div className={styles.error}>
      <PMEmptyPage type="NetworkError" onRefresh={onRetry} />
    </div>
  </QNavigationBar>
)
