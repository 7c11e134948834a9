/** Stands in the place of a `PagedList` without items: loading, failed or empty. */

import { type ReactNode, useRef } from 'react'
import type { PagedList } from '#app/blocs/paged_list.ts'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import { FailurePage, type Outcome, tellFailure } from '#app/components/standard/failure_page.tsx'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import styles from '#app/widgets/paged_list_placeholder.module.css'
import { QClassicalHeader } from '#app/widgets/qrefresh/qrefresh_header.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { PageContainer, page2PageType } from '#packages/bq_paging_ui/index.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { VisibilityDetector } from '#packages/tovi_reporter/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface PagedListPlaceholderProps<T> {
  list: PagedList<T>
  /** Whether a pull at the beginning asks for the first page again. */
  canRefresh?: boolean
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
  canRefresh = false,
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
  const nothing = empty ?? <PMEmptyPage type="NoContent" title={emptyTitle} {...look} />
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
                onRetry={async () => {
                  await list.tryAgain()
                  return list.content.value.failure
                }}
                {...look}
              />
            )}
          </div>
        )
      }
      empty={
        canRefresh ? (
          <RefreshableNothing list={list}>{nothing}</RefreshableNothing>
        ) : (
          <div className={styles.nothing}>{nothing}</div>
        )
      }
    />
  )
}

/** An empty list that is asked for again when it is pulled, or when the user comes back to it. */
function RefreshableNothing<T>({ list, children }: { list: PagedList<T>; children: ReactNode }) {
  const area = useRefresh()
  const wasLeft = useRef(false)
  const onVisibilityChanged = (isVisible: boolean) => {
    if (isVisible && wasLeft.current) {
      HttpManager.instance.cache.forgetMemory()
      unawaited(list.getNewData(), 'asking for an empty list again')
    }
    wasLeft.current = !isVisible
  }
  return (
    <VisibilityDetector onVisibilityChanged={onVisibilityChanged}>
      <div ref={area.attach} className={styles.nothing}>
        <QClassicalHeader area={area} onRefresh={() => tellFailure(refreshList(list))} />
        {children}
      </div>
    </VisibilityDetector>
  )
}

export async function refreshList<T>(list: PagedList<T>): Outcome {
  await list.getNewData()
  return list.content.value.failure
}
