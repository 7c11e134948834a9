/** The contract of the share sheet in the phone's page, which stands for the phone's other apps. */

import { serviceContract } from '#platform/host_service.ts'

export interface ShareSheetService {
  /** Whether the user shared the template, which unlocks it. */
  offer(templateId: string): Promise<boolean>
  /** Tells the user that another app has received the video, and where it lies. */
  tellReceived(path: string): Promise<void>
}

export const shareSheetChannel = serviceContract<ShareSheetService>('plumo.page/share_sheet')
