/** A page with the phone's media engine. `bench/projects.ts` calls its measurements. */

import { serveEngine } from '#host/engine/serve_engine.ts'
import { phoneLink } from '#host/page/phone_link.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { socketLink } from '#platform/socket_link.ts'
import { takeFilm } from '../media/films.ts'
import { bareExport, costOfExport, exportCrossFades, soundDelay } from './exporting.ts'
import { copyAndLook, costOfImportedSeeks, takeClip } from './imported.ts'
import { playing } from './playing.ts'
import { costOfSeeks } from './seeking.ts'

/**
 * The engine gets one end of the pair, and the app's calls go in at the other. `takeFilms` loads
 * the device info later, once this link stands.
 */
const [app, page] = linkPair()
serveEngine(page)
connectHost(phoneLink(app, socketLink()))

const film = '/temporary/bench/film.mp4'
/** The preview seeks in it as it is: it needs no proxy. */
const quick = '/temporary/bench/quick.mp4'

/**
 * Most entries read a film that `takeFilms` must have written before. `copyAndLook` copies the
 * clip of `takeClip` instead, while `soundDelay` and `importedSeeks` take what else they need
 * themselves.
 */
const measurements = {
  late: () => playing(film),
  seeks: () => costOfSeeks(quick),
  importedSeeks: () => costOfImportedSeeks(quick),
  exporting: () => costOfExport(film),
  crossFades: () => exportCrossFades(film),
  bareExport: () => bareExport(film),
  soundDelay,
  copyAndLook,
}

async function takeFilms() {
  await loadDeviceInfo()
  await takeFilm(film, { width: 1080, height: 1920, rotation: 0 })
  await takeFilm(quick, { width: 1080, height: 1920, rotation: 0, keyFrameInterval: 0.5 })
}

export type Measurements = typeof measurements
// Names in a module are not global, so a caller from outside the page reaches these only through
// `window`.
Object.assign(window, { takeFilms, takeClip, measurements })
