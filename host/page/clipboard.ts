import { clipboardChannel } from '#platform/clipboard.ts'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'

/** The browser's clipboard, which other programs share. */
export function serveClipboard(link: HostLink): void {
  serveHostService(clipboardChannel, link, {
    read: async () => (await navigator.clipboard.readText()) || null,
    write: (text) => navigator.clipboard.writeText(text),
  })
}
