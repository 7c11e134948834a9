/** What the phone's page serves: only there can the user be asked to share a template. */

export interface ShareSheetService {
  /** Whether the user shared the template, which unlocks it. */
  offer(templateId: string): Promise<boolean>
}

export const shareSheetChannel = 'plumo.page/share_unlock'
