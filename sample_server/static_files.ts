/** Fonts, pictures, clips and sounds, in whole or in part. */

import { fileURLToPath } from 'node:url'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { cors } from 'hono/cors'
import { filesFolder } from '#sample_server/addresses.ts'

const assets = fileURLToPath(new URL('../assets', import.meta.url))

export const staticFiles = new Hono()

staticFiles
  .use(`${filesFolder}/*`, cors())
  .get(`${filesFolder}/*`, serveStatic({ root: assets, rewriteRequestPath: assetOf }))

/** Fonts lie at the top; everything else is sample material, one file under many numbers. */
function assetOf(path: string): string {
  const name = path.slice(filesFolder.length)
  return name.endsWith('.ttf') ? `/fonts${name}` : `/sample${name.replace(/-\d+(?=\.\w+$)/, '')}`
}
