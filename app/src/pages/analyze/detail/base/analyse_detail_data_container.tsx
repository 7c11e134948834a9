/** A white card with a head, and below it the data, a spinner or a button to try again. */

import type { ReactNode } from 'react'
import { type Outcome, tellFailure } from '#app/components/standard/failure_page.tsx'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import styles from '#app/pages/analyze/detail/base/analyse_detail_data_container.module.css'
import type { Answer } from '#app/service/network/server_call.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface AnalyseDetailDataContainerProps<T> {
  /** The accessible name of the card. */
  title: string
  height: number
  /** Whether the card may grow with its data. */
  grows?: boolean
  header: ReactNode
  /** Null while the request is running. */
  answer: Answer<T> | null
  onRefresh: () => Outcome
  children: (data: T) => ReactNode
}

export const AnalyseDetailDataContainer = <T,>({
  title,
  height,
  grows = false,
  header,
  answer,
  onRefresh,
  children,
}: AnalyseDetailDataContainerProps<T>) => (
  <section
    className={styles.card}
    style={grows ? { minHeight: height } : { height }}
    aria-label={title}
  >
    {header}
    <div className={styles.content}>
      {!answer && <PMLoadingWidget color="var(--color-blue)" />}
      {answer?.failure && (
        <PMActionButton
          height={40}
          width={72}
          title="刷新"
          onPressed={() => unawaited(tellFailure(onRefresh()), `asking for ${title} again`)}
        />
      )}
      {answer && !answer.failure && children(answer.data)}
    </div>
  </section>
)
