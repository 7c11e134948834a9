/** A page with the phone's media engine. `bench/media.ts` calls its `measure`. */

import { serveEngine } from '#host/engine/serve_engine.ts'
import { phoneLink } from '#host/page/phone_link.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { files } from '#platform/files.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { socketLink } from '#platform/socket_link.ts'
import type { Size } from '#proto/size.ts'
import { ratio } from '../../bench/ratio.ts'
import { decodeAndEncode } from './bare_pipe.ts'
import { repeatFilm, takeFilm } from './films.ts'
import { framesDuring } from './frames.ts'
import { decode, fillStrip } from './strip.ts'
import { slot, transcode } from './transcoding.ts'

/**
 * The engine answers at one end of the pair, and the app's calls enter at the other, through the
 * phone's link.
 */
const [app, page] = linkPair()
serveEngine(page)
connectHost(phoneLink(app, socketLink()))

const folder = '/temporary/bench'
const lying = `${folder}/lying.mp4`
const upright = `${folder}/upright.mp4`
const long = `${folder}/long.mp4`
/** A film with few key frames. */
const rare = `${folder}/rare.mp4`
const longRare = `${folder}/long_rare.mp4`
const slotFilm = `${folder}/slot.mp4`

/**
 * The parts run one after the other, as they would slow each other down. The films are made first
 * and are not part of what is timed.
 */
export async function measure() {
  await loadDeviceInfo()
  await takeFilm(lying, { width: 1920, height: 1080, rotation: 90 })
  await takeFilm(upright, { width: 1080, height: 1920, rotation: 0 })
  const transcoding = {
    lying: await costOfSlot(lying, { width: slot.height, height: slot.width }),
    upright: await costOfSlot(upright, slot),
  }

  // 18 times ten seconds make three minutes, enough for the last thumbnail at 171 seconds.
  await repeatFilm(lying, long, 18)
  // A key frame interval as long as the film puts one only every ten seconds. For the thumbnail at
  // 9 seconds, decoding has to begin at 0, which is why the baseline below decodes all frames on
  // the way.
  await takeFilm(rare, { width: 1920, height: 1080, rotation: 90, keyFrameInterval: 10 })
  await repeatFilm(rare, longRare, 18)
  const strip = {
    usual: await ratio(
      () => fillNewStrip(long),
      () => decode(long, 'key frames'),
      7,
    ),
    rare: await ratio(
      () => fillNewStrip(longRare),
      () => decode(longRare, 'frames'),
      3,
    ),
  }

  const atRest = await framesDuring(() => new Promise((resolve) => setTimeout(resolve, 2000)))
  // Transcoding and filling a strip at the same time, to see how much the page's own frames
  // suffer.
  const work = () => Promise.all([transcode(lying, slotFilm), fillNewStrip(long)])
  const frame = (await framesDuring(work)).mean / atRest.mean
  // Here the cost of a run is its longest frame instead of its time, beside the same load without
  // the engine.
  const longestFrame = await ratio(
    work,
    () => Promise.all([decodeAndEncode(lying, slot, 'opus'), decode(long, 'key frames')]),
    5,
    async (run) => (await framesDuring(run)).longest,
  )
  return { transcoding, strip, frame, longestFrame }
}
Object.assign(window, { measure })

/** `stored`: the size of the slot's film in its file. */
function costOfSlot(film: string, stored: Size): Promise<number> {
  // The baseline encodes the pictures as they are stored, before any rotation. For the lying film,
  // the caller therefore swaps the sides of the slot.
  return ratio(
    () => transcode(film, slotFilm),
    () => decodeAndEncode(film, stored, 'opus'),
    5,
  )
}

/** Renames the film, so that the engine has nothing of it in its caches. */
async function fillNewStrip(film: string): Promise<void> {
  // A new name for each run, as the path would otherwise be known from the turn before. The old
  // name is restored because the next turn asks for it.
  const newName = `${folder}/${crypto.randomUUID()}.mp4`
  await files.rename(film, newName)
  await fillStrip(newName)
  await files.rename(newName, film)
}
