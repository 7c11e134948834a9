/** Stands in the place of a `PagedList` without items: loading, failed or empty. */

import type { ReactNode } from 'react'
import type { PagedList } from '#app/blocs/paged_list.ts'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import { FailurePage, type Outcome } from '#app/components/standard/failure_page.tsx'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import styles from '#app/widgets/paged_list_placeholder.module.css'
import { PageContainer, page2PageType } from '#packages/bq_paging_ui/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'

export interface PagedListPlaceholderProps<T> {
  list: PagedList<T>
  /** Shown while the first page is loading. */
  loading: ReactNode
  /** The visible height of the empty page and the failure page. */
  emptyHeight?: number | undefined
  emptyTitle?: string | undefined
  failedTitle?: string | undefined
  colorStyle?: PMWidgetColorStyle | undefined
  /** False for a page that begins at the top of the screen below a navigation bar. */
  noNavBarOffset?: boolean | undefined
  /** Replaces the standard empty page. */
  empty?: ReactNode
  /** Replaces the standard failure page, with its button to try again. */
  failed?: ReactNode
  /** The view of the items. */
  children?: ReactNode
  /** Whether `children` are shown even without items. */
  isNeverEmpty?: boolean
}

export function PagedListPlaceholder<T>({
  list,
  loading,
  emptyHeight,
  emptyTitle,
  failedTitle,
  colorStyle = 'White',
  noNavBarOffset = true,
  empty,
  failed,
  children,
  isNeverEmpty = false,
}: PagedListPlaceholderProps<T>) {
  const model = useNotifier(list.modelStream)
  const type = isNeverEmpty ? 'content' : page2PageType(model)
  const failure = model.exception?.exception
  const look = { colorStyle, height: emptyHeight, noNavBarOffset }
  return (
    <PageContainer
      // An idle list counts as loading, since its owner is about to request the first page.
      type={type === 'idle' ? 'loading' : type}
      loading={loading}
      content={children}
      error={
        failure && (
          <div className={styles.nothing}>
            {failed ?? (
              <FailurePage
                failure={failure}
                title={failedTitle}
                onRetry={() => refreshList(list)}
                {...look}
              />
            )}
          </div>
        )
      }
      empty={
        <div className={styles.nothing}>
          {empty ?? <PMEmptyPage type="NoContent" title={emptyTitle} {...look} />}
        </div>
      }
    />
  )
}

export async function refreshList<T>(list: PagedList<T>): Outcome {
  await list.getNewData()
  return list.content.value.failure
}
