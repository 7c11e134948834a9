/** The page for data that the server has not sent: tells the reason, and offers a retry. */

import type { ComponentProps } from 'react'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { ServerFailure } from '#app/service/network/server_call.ts'
import { loadMissingPictures } from '#packages/plumo_image/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** The failure of a request, if it has failed. */
export type Outcome = Promise<ServerFailure | null | undefined>

interface FailurePageProps
  extends Omit<ComponentProps<typeof PMEmptyPage>, 'type' | 'onRefresh' | 'buttonTitle'> {
  failure: ServerFailure
  onRetry: () => Outcome
}

export const FailurePage = ({ failure, onRetry, ...look }: FailurePageProps) => (
  <PMEmptyPage
    type={failure.offline ? 'NetworkError' : 'DataError'}
    // If the retry fails, the same page appears again: only a message tells that it was tried.
    onRefresh={() => unawaited(tellFailure(onRetry()), 'asking the server again')}
    {...look}
  />
)

/** Tells the failure of a retry by the user, which also loads missing pictures again. */
export async function tellFailure(outcome: Outcome, text?: string): Promise<void> {
  const failure = await outcome
  if (failure) showQToast(text ?? failure.message)
  else loadMissingPictures()
}
