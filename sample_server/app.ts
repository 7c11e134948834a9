/** The product's server on one machine: its API, its logins, its files and its web pages. */

import type { AddressInfo } from 'node:net'
import { createAdaptorServer, type HttpBindings } from '@hono/node-server'
import { Hono } from 'hono'
import { answerCalls } from './calls.ts'
import { academyEndpoints } from './endpoints/academy.ts'
import { analysisEndpoints } from './endpoints/analysis.ts'
import { feedEndpoints } from './endpoints/feeds.ts'
import { musicEndpoints } from './endpoints/music.ts'
import { passportEndpoints } from './endpoints/passport.ts'
import { productEndpoints } from './endpoints/products.ts'
import { profileEndpoints } from './endpoints/profile.ts'
import { settingsEndpoints } from './endpoints/settings.ts'
import { templateEndpoints } from './endpoints/templates.ts'
import { openMemory } from './memory.ts'
import { captchaPages } from './pages/captcha.ts'
import { overviewPages } from './pages/overview.ts'
import { textPages } from './pages/texts.ts'
import { staticFiles } from './static_files.ts'
import { switchSite } from './switches.ts'
import { uploadSite } from './uploads.ts'
import type { World } from './world.ts'

export interface SampleServerOptions {
  /** 0 takes any free port. */
  readonly port: number
  /** Phones sign their calls with the same key. */
  readonly signKey: string
  /** Where the page of the app reaches the server, if not at its own address. */
  readonly publicOrigin?: string | undefined
  /** Keeps logins and films for the next start; without it they are gone at the end. */
  readonly folder?: string | undefined
}

export interface SampleServer {
  readonly origin: string
  close(): Promise<void>
}

const apiEndpoints = {
  ...settingsEndpoints,
  ...profileEndpoints,
  ...feedEndpoints,
  ...templateEndpoints,
  ...musicEndpoints,
  ...productEndpoints,
  ...academyEndpoints,
  ...analysisEndpoints,
}

export async function startSampleServer(options: SampleServerOptions): Promise<SampleServer> {
  const server = createAdaptorServer({ fetch: (request, env) => site.fetch(request, env) })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(options.port, '127.0.0.1', resolve)
  })
  const origin = `http://localhost:${(server.address() as AddressInfo).port}`
  const world: World = {
    ...openMemory(options.folder),
    origin: options.publicOrigin ?? origin,
    signKey: options.signKey,
    uploads: new Map(),
    captchas: new Set(),
    captchaProofs: new Set(),
    userPicks: new Map(),
    finishedCalls: [],
  }
  const site = buildSite(world)
  return {
    origin,
    async close() {
      await new Promise((resolve) => {
        server.close(resolve)
        if ('closeAllConnections' in server) server.closeAllConnections()
      })
      world.close()
    },
  }
}

/** Phones call the sites by their names; a browser that comes here directly sees all but the API. */
function buildSite(world: World): Hono<{ Bindings: HttpBindings }> {
  const files = new Hono().route('/', staticFiles).route('/', uploadSite(world))
  const pages = new Hono().route('/', textPages).route('/', captchaPages(world))
  const paths = [...Object.keys(apiEndpoints), ...Object.keys(passportEndpoints)]
  const own = new Hono().route('/', overviewPages(world, paths)).route('/', pages).route('/', files)
  const sites: Readonly<Record<string, Hono>> = {
    'api.plumo.example': answerCalls(apiEndpoints, (data) => ({ data }), world),
    'id.plumo.example': answerCalls(passportEndpoints, (data) => data, world),
    'static.plumo.example': files,
    'www.plumo.example': pages,
  }
  return switchSite().all('*', ({ req, env }) =>
    (sites[new URL(req.url).hostname] ?? own).fetch(req.raw, env),
  )
}
