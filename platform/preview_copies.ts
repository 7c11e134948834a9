/** The small copies of clips that the phone keeps so that the editor's preview seeks quickly. */

import { hostService, serviceContract } from '#platform/host_service.ts'
import { MissingPluginException } from '#platform/method_channel.ts'

export interface PreviewCopiesService {
  /** Deletes all of them. Those that are needed again are made again. */
  clear(): Promise<void>
}

export const previewCopiesChannel = serviceContract<PreviewCopiesService>(
  'plumo.host/preview_copies',
)

const phone = hostService(previewCopiesChannel)

export const previewCopies: PreviewCopiesService = {
  async clear() {
    try {
      await phone.clear()
    } catch (error) {
      // A phone without this service keeps no copies.
      if (!(error instanceof MissingPluginException)) throw error
    }
  },
}
