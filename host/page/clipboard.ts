import { clipboardChannel } from '#platform/clipboard.ts'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'

/**
 * The browser's clipboard, which other programs share. A page can use it only while it has the focus:
 * until then the phone keeps the text itself.
 */
export function serveClipboard(link: HostLink): void {
  let text: string | null = null
  let isWaiting = false

  const share = async () => {
    if (!isWaiting || text === null) return
    await navigator.clipboard.writeText(text)
    isWaiting = false
  }
  addEventListener('focus', () => share().catch(() => {})) // the next focus tries again

  serveHostService(clipboardChannel, link, {
    async read() {
      if (isWaiting || !document.hasFocus()) return text
      text = (await navigator.clipboard.readText()) || null
      return text
    },
    async write(next) {
      text = next
      isWaiting = true
      if (document.hasFocus()) await share()
    },
  })
}
