/** What the phone's page serves: only there can the user be asked to share a template. */

import { serviceContract } from '#platform/host_service.ts'

export interface ShareSheetService {
  /** Whether the user shared the template, which unlocks it. */
  offer(templateId: string): Promise<boolean>
}

export const shareSheetChannel = serviceContract<ShareSheetService>('plumo.page/share_unlock')
