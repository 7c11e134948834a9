/** The whole running system, for a walk through it in a real browser. */

import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, rm } from 'node:fs/promises'
import { type AddressInfo, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page, type ViewportSize } from 'playwright'
import { chromiumPath } from '../scripts/chromium.js'
import { root } from '../scripts/run.js'

/** The app fills the window. */
export const phoneSize = { width: 390, height: 844 }
/** The app stands in its frame, with the control strip beside it. */
export const deskSize = { width: 1280, height: 900 }
/** The same on a laptop, where the phone is a small one. */
export const laptopSize = { width: 1280, height: 600 }

export interface RunningSystem {
  readonly url: string
  /** Of the sample server. */
  readonly serverUrl: string
  /** The phone's data folder. */
  readonly dataFolder: string
  /**
   * Opens the app in a browser of its own, without cookies and history. Its messages to the phone
   * take their time, as on a busy phone.
   */
  openApp(size: ViewportSize): Promise<Page>
  /** The same for any other address, or for the app as fast as it is. */
  openPage(address: string, size: ViewportSize): Promise<Page>
  /** Ends it and starts it again, at the same address and with the same phone. */
  restart(): Promise<void>
  /** Ends everything; rejects if a page had an error that nobody caught. */
  stop(): Promise<void>
}

/**
 * Starts what `npm start` starts, on free ports and with an empty phone. `browserOptions` are
 * arguments for Chromium.
 */
export async function startSystem(browserOptions: string[] = []): Promise<RunningSystem> {
  const dataFolder = await mkdtemp(join(tmpdir(), 'plumo-phone-'))
  const settings = await settingsWithFreePorts(dataFolder)
  const url = `http://localhost:${settings.PORT}/`
  let system = await startProcess(settings)

  const browser = await chromium.launch({
    executablePath: chromiumPath() ?? 'chromium',
    args: browserOptions,
  })
  const errors: Error[] = []
  async function openPage(address: string, viewport: ViewportSize) {
    const page = await browser.newPage({ viewport, locale: 'zh-CN' })
    page.on('pageerror', (error) => errors.push(error))
    await page.goto(address)
    return page
  }
  return {
    url,
    serverUrl: `http://localhost:${settings.SAMPLE_PORT}/`,
    dataFolder,
    openApp: (size) => openPage(`${url}?delay=30`, size),
    openPage,
    async restart() {
      await endProcess(system)
      system = await startProcess(settings)
    },
    async stop() {
      await browser.close()
      await endProcess(system)
      // The system's own processes end a moment after it, and Windows deletes nothing that they hold.
      await rm(dataFolder, { recursive: true, maxRetries: 10 })
      if (errors.length > 0) throw new AggregateError(errors, 'errors that no page caught')
    },
  }
}

export async function settingsWithFreePorts(dataFolder: string) {
  const [port, samplePort] = await freePorts(2)
  return { PORT: String(port), SAMPLE_PORT: String(samplePort), PLUMO_DATA: dataFolder }
}

/** Fulfils when the app can be opened, and rejects with what was told if it cannot. */
export async function startProcess(settings: Record<string, string>): Promise<ChildProcess> {
  const system = spawn(
    process.execPath,
    ['--import', './scripts/end_with_parent.js', 'scripts/start.js'],
    {
      cwd: root,
      // The tests' own NODE_ENV would leave a development build behind.
      env: { ...process.env, NODE_ENV: undefined, ...settings },
      stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
    },
  )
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
  return system
}

async function endProcess(system: ChildProcess): Promise<void> {
  const ended = once(system, 'exit')
  system.kill()
  await ended
}

async function freePorts(count: number): Promise<number[]> {
  const servers = Array.from({ length: count }, () => createServer().listen(0, 'localhost'))
  await Promise.all(servers.map((server) => once(server, 'listening')))
  const ports = servers.map((server) => (server.address() as AddressInfo).port)
  await Promise.all(servers.map((server) => once(server.close(), 'close')))
  return ports
}
