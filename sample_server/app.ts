/** The product's server on one machine: its API, its logins, its files and its web pages. */

import type { AddressInfo } from 'node:net'
import { createAdaptorServer, type HttpBindings } from '@hono/node-server'
import { Hono } from 'hono'
import { refuseExpired } from '#sample_server/addresses.ts'
import { answerCalls } from '#sample_server/calls.ts'
import { academyEndpoints } from '#sample_server/endpoints/academy.ts'
import { analysisEndpoints } from '#sample_server/endpoints/analysis.ts'
import { feedEndpoints } from '#sample_server/endpoints/feeds.ts'
import { liveLessonEndpoints } from '#sample_server/endpoints/live_lessons.ts'
import { materialEndpoints } from '#sample_server/endpoints/materials.ts'
import { musicEndpoints } from '#sample_server/endpoints/music.ts'
import { passportEndpoints } from '#sample_server/endpoints/passport.ts'
import { productEndpoints } from '#sample_server/endpoints/products.ts'
import { profileEndpoints } from '#sample_server/endpoints/profile.ts'
import { settingsEndpoints } from '#sample_server/endpoints/settings.ts'
import { templateEndpoints } from '#sample_server/endpoints/templates.ts'
import { liveRoomSite } from '#sample_server/live/room_site.ts'
import { LiveRooms } from '#sample_server/live/rooms.ts'
import { openMemory } from '#sample_server/memory.ts'
import { refuseFrames } from '#sample_server/other_sites.ts'
import { captchaPages } from '#sample_server/pages/captcha.ts'
import { liveControlPages } from '#sample_server/pages/live_control.ts'
import { overviewPages } from '#sample_server/pages/overview.ts'
import { textPages } from '#sample_server/pages/texts.ts'
import { type PhotoAuditKeys, photoAudit } from '#sample_server/photo_audit.ts'
import { staticFiles } from '#sample_server/static_files.ts'
import { switchSite } from '#sample_server/switches.ts'
import { testApis, testPassports, withMarkedHeadings } from '#sample_server/test_sites.ts'
import { deleteParts, uploadSite } from '#sample_server/uploads.ts'
import type { World } from '#sample_server/world.ts'

export interface SampleServerOptions {
  /** 0 takes any free port. */
  readonly port: number
  /** Phones sign their calls with the same key. */
  readonly signKey: string
  /** Without them no photos are checked. */
  readonly photoAudit?: PhotoAuditKeys | undefined
  /** Keeps logins and films for the next start; without it they are gone at the end. */
  readonly folder?: string | undefined
}

export interface SampleServer {
  /**
   * Holds the port that was really bound, so it is right for port 0 too. Replies build their
   * addresses from it.
   */
  readonly origin: string
  close(): Promise<void>
}

/**
 * The groups are merged by path: if two of them had the same path, the later one would win without
 * an error.
 */
const apiEndpoints = {
  ...settingsEndpoints,
  ...profileEndpoints,
  ...feedEndpoints,
  ...templateEndpoints,
  ...musicEndpoints,
  ...productEndpoints,
  ...academyEndpoints,
  ...materialEndpoints,
  ...liveLessonEndpoints,
  ...analysisEndpoints,
}

/**
 * The order of steps matters: the port is known once the server listens, the world needs the
 * origin with that port, and the site needs the world. Rejects if the port cannot be bound.
 */
export async function startSampleServer(options: SampleServerOptions): Promise<SampleServer> {
  const server = createAdaptorServer({
    // Looks the site up at each request, since it is built after the server has begun to listen.
    // From the end of that wait to the building of the site nothing is awaited, so no request can
    // come in between and find it unset.
    fetch: (request, env) => site.fetch(request, env),
    // On a slow network a film takes longer than Node allows a request.
    serverOptions: { requestTimeout: 0, headersTimeout: 60_000 },
  })
  // Listens on the loopback address alone, so other machines cannot connect. An error such as a
  // port in use rejects the promise instead of ending the process.
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(options.port, '127.0.0.1', resolve)
  })
  const origin = `http://localhost:${(server.address() as AddressInfo).port}`
  // The state that all sites share. What openMemory gives may come from the folder; the rest
  // starts empty each time.
  const world: World = {
    ...openMemory(options.folder),
    origin,
    signKey: options.signKey,
    uploads: new Map(),
    captchas: new Set(),
    captchaProofs: new Set(),
    userPicks: new Map(),
    liveRooms: new LiveRooms(),
    finishedCalls: [],
  }
  deleteParts(world.uploadFolder)
  const site = buildSite(world, options.photoAudit)
  return {
    origin,
    // Requests end first, then the live rooms, and the memory is closed last, since calls save to
    // it.
    async close() {
      await new Promise((resolve) => {
        server.close(resolve)
        // Closing the server waits for open connections, and paused players may hold theirs for
        // long. Ending them by force lets the callback come.
        if ('closeAllConnections' in server) server.closeAllConnections()
      })
      world.liveRooms.stop()
      await world.close()
    },
  }
}

/**
 * Routes requests to the product's sites by their host names. "localhost" serves all sites at once,
 * for browsers and as one more test environment for phones.
 */
function buildSite(
  world: World,
  auditKeys: PhotoAuditKeys | undefined,
): Hono<{ Bindings: HttpBindings }> {
  // The check for expiry stands before the routes, so it covers stored files and uploads alike. An
  // address without an "until" passes, as its limit counts as Infinity.
  const files = new Hono().use(refuseExpired).route('/', staticFiles).route('/', uploadSite(world))
  const pages = new Hono().route('/', textPages).route('/', captchaPages(world))
  const paths = [...Object.keys(apiEndpoints), ...Object.keys(passportEndpoints)]
  // Each test site gets its own marked headings but the same endpoints and world, so a change made
  // through one host is seen through the others.
  const testApi = (name: string) =>
    answerCalls(apiEndpoints, (data) => ({ data: withMarkedHeadings(data, name) }), world)
  // The refusal of frames comes first so that it runs ahead of the pages and calls below it.
  const own = new Hono()
    .use(refuseFrames)
    .route('/', overviewPages(world, paths))
    .route('/', liveControlPages(world))
    .route('/', pages)
    .route('/', files)
    .route('/', testApi('localhost'))
  const api = answerCalls(apiEndpoints, (data) => ({ data }), world)
  // Passport replies carry their data beside the result, API replies under "data": an endpoint
  // that gives { a: 1 } is answered with { result: 1, a: 1 } here and with { result: 1, data: { a:
  // 1 } } there.
  const passport = answerCalls(passportEndpoints, (data) => data, world)
  // Both names of this machine are needed, because addresses of mp4 files are moved from localhost
  // to 127.0.0.1. Without audit keys the audit host is still known but has no routes, so it
  // answers 404 and not 421.
  const sites = new Map<string, Hono>([
    ['api.plumo.example', new Hono().route('/', textPages).route('/', api)],
    ['id.plumo.example', passport],
    ['live.plumo.example', liveRoomSite(world)],
    ['audit.plumo.example', auditKeys ? photoAudit(auditKeys) : new Hono()],
    ['static.plumo.example', files],
    ['www.plumo.example', pages],
    ['localhost', own],
    ['127.0.0.1', own],
    ...Object.entries(testApis).map(([host, name]): [string, Hono] => [host, testApi(name)]),
    ...testPassports.map((host): [string, Hono] => [host, passport]),
  ])
  return switchSite().all('*', ({ req, env, text }) => {
    // The host name comes without the port, so the keys of the map fit whatever port was bound.
    // The chosen site gets the raw request and matches the path itself.
    const site = sites.get(new URL(req.url).hostname)
    // Against DNS rebinding: another site can make its own host name resolve to this machine.
    return site?.fetch(req.raw, env) ?? text('There is no such site here.', 421)
  })
}
