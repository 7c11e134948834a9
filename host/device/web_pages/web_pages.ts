/** Serves the sites that the app shows in a frame, each at a port of its own. */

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
  /** Where each site of the web is served. */
  const sites = new Map<string, Promise<string>>()
  // The browser would share them among all ports of this machine.
  const cookies = new CookieJar()

  async function addressOf(url: string, options: WebPageOptions): Promise<string> {
    const { protocol, hostname, port, origin, pathname, search, hash } = readAddress(url)
    if (!/^https?:$/.test(protocol)) refuse(url)
    // Else a page would find the files of the phone at its own origin.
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
