/** The small copies of clips that the phone keeps so that the editor's preview seeks quickly. */

import { hostService, serviceContract } from '#platform/host_service.ts'

export interface PreviewCopiesService {
  /** Deletes all of them. Those that are needed again are made again. */
  clear(): Promise<void>
}

export const previewCopiesChannel = serviceContract<PreviewCopiesService>(
  'plumo.host/preview_copies',
)

export const previewCopies = hostService(previewCopiesChannel)
