/**
 * Serves the websites that the app shows in an iframe, each through a reverse proxy of its own
 * port.
 */

import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { CookieJar } from 'tough-cookie'
import type { DeviceService } from '#host/device/device_context.ts'
import { ownNames } from '#host/device/page_guard.ts'
import { openPath, startSite } from '#host/device/web_pages/site_server.ts'
import { serveHostService } from '#platform/host_service.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { type WebPageOptions, webPagesChannel } from '#platform/web_pages.ts'

const documentStart = readFileSync(join(import.meta.dirname, 'document_start.js'), 'utf8')

export const serveWebPages: DeviceService = (context, link) => {
  /** The origin of the proxy for each site. */
  const sites = new Map<string, Promise<string>>()
  // One cookie jar: the browser would share its cookies among all ports of this machine.
  const cookies = new CookieJar()

  async function addressOf(url: string, options: WebPageOptions): Promise<string> {
    const { protocol, hostname, port, origin, pathname, search, hash } = readAddress(url)
    if (!/^https?:$/.test(protocol)) refuse(url)
    // Without an origin of its own, a page could read the phone's files.
    if (ownNames.includes(hostname) && context.ownPorts.has(Number(port))) refuse(url)
    const script = `{${documentStart}
      startDocument(${JSON.stringify({ ...options, startScript: undefined, openPath })})
    }
    ${options.startScript}`
    const site =
      sites.get(origin) ??
      startSite(origin, {
        context,
        cookies,
        script,
        appOrigin: options.appOrigin,
        addressOf: (next) => addressOf(next, options),
      })
    sites.set(origin, site)
    site.catch(() => sites.delete(origin))
    return (await site) + pathname + search + hash
  }

  serveHostService(webPagesChannel, link, { open: addressOf })
}

function readAddress(url: string): URL {
  return URL.canParse(url) ? new URL(url) : refuse(url)
}

function refuse(url: string): never {
  throw new PlatformException('bad_address', `"${url}" is no address of the web`)
}
