/** Serves the real device at the address of pages under test, as for the app's page. */

import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { getRequestListener } from '@hono/node-server'
import type { ViteDevServer } from 'vite'
import { createDevice } from '#host/device/device.ts'
import { answerWithFile } from '#host/device/file_server.ts'
import { createLinkServer } from '#host/device/link_server.ts'
import { readSettings } from '#host/device/settings.ts'

const filesUrl = '/files'

export function servePhone({ httpServer, middlewares }: ViteDevServer): void {
  const dataFolder = mkdtempSync(join(tmpdir(), 'plumo-device-'))
  const device = createDevice({ ...readSettings({}), dataFolder })
  const anybody = { pageCookie: () => '', hasPageCookie: () => true }
  const links = createLinkServer(anybody, (link, pageGone) =>
    device.connect(link, { filesUrl, pageGone }),
  )
  middlewares.use(
    filesUrl,
    getRequestListener((request) => {
      const path = decodeURIComponent(new URL(request.url).pathname)
      return answerWithFile(request, device.roots.resolve(path))
    }),
  )
  // Takes what the phone uploads, and answers as the product's server does.
  middlewares.use('/uploads', (request, response) => {
    request.resume().on('end', () => {
      response.end(JSON.stringify({ result: 1, uploadToken: request.url?.slice(1) }))
    })
  })
  httpServer?.on('upgrade', (request, socket, head) => {
    if (request.url?.startsWith('/link?')) links.upgrade(request, socket, head)
  })
  httpServer?.on('close', () => {
    links.close()
    device.close()
  })
  // Its last files may come after that.
  process.once('exit', () => rmSync(dataFolder, { recursive: true, force: true }))
}
