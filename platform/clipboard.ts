/*
 * Reads and writes the phone's clipboard text through the host; `read` may give null instead of
 * text.
 */
import { hostService, serviceContract } from '#platform/host_service.ts'

export interface ClipboardService {
  read(): Promise<string | null>
  write(text: string): Promise<void>
}

export const clipboardChannel = serviceContract<ClipboardService>('plumo.host/clipboard')
export const clipboard = hostService(clipboardChannel)
