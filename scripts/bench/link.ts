/**
 * The overhead of the link between page and device, compared with a bare WebSocket and a plain
 * download.
 */

import { once } from 'node:events'
import { createReadStream } from 'node:fs'
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright'
import { build, type Rolldown } from 'vite'
import { WebSocketServer } from 'ws'
import { startPhone } from '#host/device/phone_server.ts'
import { readSettings } from '#host/device/settings.ts'
import { chromiumPath } from '../chromium.js'
import type { compare } from './link_page.ts'
import type { Measurement } from './measurement.ts'

/**
 * The phone serves the page and its script, while a second server on the same machine offers the
 * bare echo and download. `compare` runs in the page and returns finished ratios, so nothing is
 * timed here.
 */
export async function measure(): Promise<Measurement[]> {
  const dataFolder = await mkdtemp(join(tmpdir(), 'plumo-bench-'))
  const script = await pageScript()
  const phone = await startPhone(
    readSettings({ PLUMO_DATA: dataFolder }),
    0,
    () =>
      async ({ req }) =>
        req.path === '/measure.js'
          ? new Response(script, { headers: { 'Content-Type': 'text/javascript' } })
          : new Response('<!doctype html>', { headers: { 'Content-Type': 'text/html' } }),
  )
  // The page asks for this file as `/documents/film`, and the bare server streams the same one
  // from disk, so both ways carry the same 10,000,000 bytes.
  const place = join(dataFolder, 'files/documents/film')
  await writeFile(place, Buffer.alloc(10_000_000, 'film'))
  // The page comes from the phone's address, so this server is another origin to it, and the
  // browser would withhold the download without this header.
  const bare = createServer((_, response) => {
    response.setHeader('Access-Control-Allow-Origin', '*')
    createReadStream(place).pipe(response)
  })
  // Sockets and downloads share one port: the WebSocket server takes over the upgrade requests of
  // the HTTP server.
  new WebSocketServer({ server: bare }).on('connection', (socket) => {
    socket.on('message', (message) => socket.send(message))
  })
  // Port 0 lets the system pick a free one, which is known only once the server listens.
  await once(bare.listen(0, '127.0.0.1'), 'listening')
  const bareHost = `127.0.0.1:${(bare.address() as AddressInfo).port}`

  const browser = await chromium.launch({ executablePath: chromiumPath() ?? 'chromium' })
  try {
    const page = await browser.newPage()
    await page.goto(phone.url)
    // The JSON text doubles as an array literal in the expression below, which spreads it into the
    // three arguments of `compare`.
    const addresses = JSON.stringify(['/documents/film', `ws://${bareHost}`, `http://${bareHost}`])
    const { roundTrip, read } = await page.evaluate<Awaited<ReturnType<typeof compare>>>(
      `import('/measure.js').then(({ compare }) => compare(...${addresses}))`,
    )
    return [
      {
        name: 'call to the device, beside a bare WebSocket echo',
        value: roundTrip,
        unit: '×',
        aim: 1.5,
      },
      {
        name: '10 MB file through the link, beside a plain download',
        value: read,
        unit: '×',
        aim: 1.3,
      },
    ]
  } finally {
    // The browser goes first, as it holds connections to both servers. The folder goes last, since
    // the phone keeps its data there.
    await browser.close()
    phone.close()
    bare.close()
    bare.closeAllConnections()
    await rm(dataFolder, { recursive: true })
  }
}

/**
 * Bundles `link_page.ts` with its imports into a single ES module, kept in memory. With `formats`
 * given, the build returns an array with one result for each format, hence `result[0]`.
 */
async function pageScript(): Promise<string> {
  const result = (await build({
    configFile: false,
    logLevel: 'error',
    build: {
      write: false,
      lib: { entry: join(import.meta.dirname, 'link_page.ts'), formats: ['es'] },
    },
  })) as Rolldown.RolldownOutput[]
  return result[0]?.output[0].code ?? ''
}
