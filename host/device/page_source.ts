/** Serves the page's code: the finished build, or the sources with hot reload. */

import type { Server } from 'node:http'
import { join } from 'node:path'
import type { HttpBindings } from '@hono/node-server'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import type { Context } from 'hono'
import { answerWithFile } from '#host/device/file_server.ts'

export type PageContext = Context<{ Bindings: HttpBindings }>
export type PageSource = (context: PageContext) => Promise<Response>

const root = join(import.meta.dirname, '../..')

export function builtPage(folder = join(root, 'build/page')): PageSource {
  return async ({ req }) => {
    const path = decodeURIComponent(new URL(req.url).pathname)
    // On Windows a backslash separates folders, too.
    if (path.split(/[\\/]/).some((segment) => segment.startsWith('.')) || path.includes('\0')) {
      return new Response('There is no such page.', { status: 404 })
    }
    if (path === '/') return answerWithFile(req.raw, join(folder, 'index.html'), 'no-store')
    // Names in "code" contain a content hash, so these files can be cached for ever.
    const caching = path.startsWith('/code/') ? 'max-age=31536000, immutable' : 'no-cache'
    const home = path.startsWith('/assets/') ? root : folder
    return answerWithFile(req.raw, join(home, path), caching)
  }
}

/** The sources with hot reload, over the same server. */
export async function developedPage(server: Server): Promise<PageSource> {
  const { createServer } = await import('vite')
  const vite = await createServer({
    configFile: join(root, 'vite.config.ts'),
    server: { middlewareMode: true, ws: { server } },
  })
  return async ({ env: { incoming, outgoing } }) => {
    // The router answers HEAD itself; a second reply would be an error.
    if (incoming.method === 'HEAD') return new Response()
    return new Promise((resolve, reject) => {
      outgoing.once('close', () => resolve(RESPONSE_ALREADY_SENT))
      vite.middlewares(incoming, outgoing, reject)
    })
  }
}
