/** Fonts, pictures, clips and sounds, in whole or in part, and the testers' page. */

import { fileURLToPath } from 'node:url'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { cors } from 'hono/cors'
import { filesFolder } from '#sample_server/addresses.ts'

const assets = fileURLToPath(new URL('../assets', import.meta.url))
const debugPage = fileURLToPath(new URL('../build/debug_page', import.meta.url))
const debugPageFolder = `${filesFolder}/debug_tools_web/v1.0.0`

export const staticFiles = new Hono()

staticFiles
  .use(`${filesFolder}/*`, cors())
  .get(
    `${debugPageFolder}/*`,
    serveStatic({
      root: debugPage,
      rewriteRequestPath: (path) => path.slice(debugPageFolder.length),
      // The names of code files contain a hash of their content.
      onFound: (path, { header }) =>
        header(
          'cache-control',
          path.endsWith('.html') ? 'no-cache' : 'max-age=31536000, immutable',
        ),
    }),
  )
  .get(`${filesFolder}/*`, serveStatic({ root: assets, rewriteRequestPath: assetOf }))

/**
 * Fonts lie at the top; everything else is sample material, one file under many numbers. Some of it has
 * the number in the folder: "track_4-7/audio.m4a" is the file "track_4.m4a".
 */
function assetOf(path: string): string {
  const name = path.slice(filesFolder.length)
  if (name.endsWith('.ttf')) return `/fonts${name}`
  return `/sample${name.replace(/-\d+(?:\/\w+)?(?=\.\w+$)/, '')}`
}
