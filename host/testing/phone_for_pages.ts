/** Serves the real device at the address of pages under test, as for the app's page. */

import { randomUUID } from 'node:crypto'
import { mkdtempSync } from 'node:fs'
import type { IncomingMessage } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { getRequestListener } from '@hono/node-server'
import type { ViteDevServer } from 'vite'
import { deleteIfPossible } from '#host/device/delete_files.ts'
import { createDevice } from '#host/device/device.ts'
import { answerWithFile } from '#host/device/file_server.ts'
import { createLinkServer } from '#host/device/link_server.ts'
import { readSettings } from '#host/device/settings.ts'

const filesUrl = '/files'

/**
 * Each browser context gets a phone of its own, told by a cookie: test files that run side by side
 * must not share the album, the network or files.
 */
export function servePhone({ httpServer, middlewares }: ViteDevServer): void {
  const phones = new Map<string, Phone>()
  const phoneOf = (request: IncomingMessage) => {
    const id = phoneIdOf(request) ?? ''
    const phone = phones.get(id) ?? startPhone()
    phones.set(id, phone)
    return phone
  }
  middlewares.use((request, response, next) => {
    if (!phoneIdOf(request)) response.setHeader('set-cookie', `phone=${randomUUID()}; Path=/`)
    next()
  })
  middlewares.use(filesUrl, (request, response) => phoneOf(request).serveFile(request, response))
  // A phone that opens a file as a page of the web has no cookie; the address tells whose it is.
  middlewares.use('/phones', (request, response) => {
    const [, id = '', ...path] = request.url?.split('/') ?? []
    request.url = `/${path.join('/')}`
    return phones.get(id)?.serveFile(request, response) ?? response.writeHead(404).end()
  })
  // Takes what the phone uploads, and answers as the product's server does.
  middlewares.use('/uploads', (request, response) => {
    request.resume().on('end', () => {
      response.end(JSON.stringify({ result: 1, uploadToken: request.url?.slice(1) }))
    })
  })
  httpServer?.on('upgrade', (request, socket, head) => {
    if (request.url?.startsWith('/link?')) phoneOf(request).links.upgrade(request, socket, head)
  })
  httpServer?.on('close', () => {
    for (const phone of phones.values()) phone.close()
  })
  // At the exit, since the phones may still write files after "close".
  process.once('exit', () => {
    for (const { dataFolder } of phones.values()) deleteIfPossible(dataFolder)
  })
}

type Phone = ReturnType<typeof startPhone>

function startPhone() {
  const dataFolder = mkdtempSync(join(tmpdir(), 'plumo-device-'))
  const device = createDevice({ ...readSettings({}), dataFolder })
  const anybody = { pageCookie: () => '', hasPageCookie: () => true }
  const links = createLinkServer(anybody, (link, pageGone) =>
    device.connect(link, { filesUrl, pageGone }),
  )
  return {
    dataFolder,
    links,
    serveFile: getRequestListener((request) => {
      const path = decodeURIComponent(new URL(request.url).pathname)
      return answerWithFile(request, device.roots.resolve(path))
    }),
    close() {
      links.close()
      device.close()
    },
  }
}

const phoneIdOf = ({ headers }: IncomingMessage) =>
  /\bphone=([\w-]+)/.exec(headers.cookie ?? '')?.[1]
