/** Stands in the place of what the server has not sent: says why, and asks again. */

import type { ComponentProps } from 'react'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { ServerFailure } from '#app/service/network/server_call.ts'
import { loadMissingPictures } from '#packages/plumo_image/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Why what was asked for has not come, if it has not. */
export type Outcome = Promise<ServerFailure | null | undefined>

interface FailurePageProps
  extends Omit<ComponentProps<typeof PMEmptyPage>, 'type' | 'onRefresh' | 'buttonTitle'> {
  failure: ServerFailure
  onRetry: () => Outcome
}

export const FailurePage = ({ failure, onRetry, ...look }: FailurePageProps) => (
  <PMEmptyPage
    type={failure.offline ? 'NetworkError' : 'DataError'}
    // The page that comes back looks as if nothing had been tapped.
    onRefresh={() => unawaited(tellFailure(onRetry()), 'asking the server again')}
    {...look}
  />
)

/** For what the user has asked for again: its pictures may have been missing, too. */
export async function tellFailure(outcome: Outcome, text?: string): Promise<void> {
  const failure = await outcome
  if (failure) showQToast(text ?? failure.message)
  else loadMissingPictures()
}
