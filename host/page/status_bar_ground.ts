import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { type Ground, statusBarChannel } from '#platform/screen.ts'

const colors: Readonly<Record<Ground, string>> = { light: '#fff', dark: '#19191e' }

/**
 * On a phone the browser continues the page's colour in the status bar. The status bar on the desk
 * sees for itself what it lies on.
 */
export function serveStatusBar(link: HostLink): void {
  const color = document.createElement('meta')
  color.name = 'theme-color'
  color.media = '(max-width: 480px)'
  color.content = colors.light
  document.head.append(color)
  serveHostService(statusBarChannel, link, {
    async showOn(ground) {
      color.content = colors[ground]
    },
  })
}
