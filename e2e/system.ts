/** The whole running system, for a walk through it in a real browser. */

import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, rm } from 'node:fs/promises'
import { type AddressInfo, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page, type ViewportSize } from 'playwright-core'
import { chromiumPath } from '../scripts/chromium.js'
import { root } from '../scripts/run.js'

/** The app fills the window. */
export const phoneSize = { width: 390, height: 844 }
/** The app stands in its frame, with the control strip beside it. */
export const deskSize = { width: 1280, height: 900 }

export interface RunningSystem {
  readonly url: string
  /** The phone's data folder. */
  readonly dataFolder: string
  /** Opens the app in a browser of its own, without cookies and history. */
  openApp(size: ViewportSize): Promise<Page>
  /** Ends everything; rejects if a page had an error that nobody caught. */
  stop(): Promise<void>
}

/** Starts what `npm start` starts, on free ports and with an empty phone. */
export async function startSystem(): Promise<RunningSystem> {
  const [port, samplePort] = await freePorts(2)
  const dataFolder = await mkdtemp(join(tmpdir(), 'plumo-phone-'))
  const url = `http://localhost:${port}/`

  const system = spawn(
    process.execPath,
    ['--import', './scripts/end_with_parent.js', 'scripts/start.js'],
    {
      cwd: root,
      env: {
        ...process.env,
        PORT: String(port),
        SAMPLE_PORT: String(samplePort),
        PLUMO_DATA: dataFolder,
      },
      stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
    },
  )
  const ended = once(system, 'exit')
  await new Promise<void>((resolve, reject) => {
    let output = ''
    for (const stream of [system.stdout, system.stderr]) {
      stream?.setEncoding('utf8').on('data', (text: string) => {
        output += text
        if (output.includes('The app is open')) resolve()
      })
    }
    system.on('exit', () => reject(new Error(`The system did not start:\n${output}`)))
  })

  const browser = await chromium.launch({ executablePath: chromiumPath() ?? 'chromium' })
  const errors: Error[] = []
  return {
    url,
    dataFolder,
    async openApp(viewport) {
      const page = await browser.newPage({ viewport, locale: 'zh-CN' })
      page.on('pageerror', (error) => errors.push(error))
      await page.goto(url)
      return page
    },
    async stop() {
      await browser.close()
      system.kill()
      await ended
      await rm(dataFolder, { recursive: true })
      if (errors.length > 0) throw new AggregateError(errors, 'errors that no page caught')
    },
  }
}

async function freePorts(count: number): Promise<number[]> {
  const servers = Array.from({ length: count }, () => createServer().listen(0, 'localhost'))
  await Promise.all(servers.map((server) => once(server, 'listening')))
  const ports = servers.map((server) => (server.address() as AddressInfo).port)
  await Promise.all(servers.map((server) => once(server.close(), 'close')))
  return ports
}
