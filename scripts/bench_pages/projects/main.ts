/** A page with the phone's media engine. `bench/projects.ts` calls its `measure`. */

import { serveEngine } from '#host/engine/serve_engine.ts'
import { joinLinks } from '#host/page/joined_link.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { socketLink } from '#platform/socket_link.ts'
import { takeFilm } from '../media/films.ts'
import { costOfExport, soundDelay } from './exporting.ts'
import { playing } from './playing.ts'
import { costOfSeeks } from './seeking.ts'

const [app, page] = linkPair()
serveEngine(page)
connectHost(joinLinks(app, socketLink()))

const film = '/temporary/bench/film.mp4'

export async function measure() {
  await loadDeviceInfo()
  await takeFilm(film, { width: 1080, height: 1920, rotation: 0 })
  return {
    late: await playing(film),
    seeks: await costOfSeeks(film),
    exporting: await costOfExport(film),
    soundDelay: await soundDelay(),
  }
}
Object.assign(window, { measure })
