/** A page with the phone's media engine. `bench/media.ts` calls its `measure`. */

import { serveEngine } from '#host/engine/serve_engine.ts'
import { phoneLink } from '#host/page/phone_link.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { files } from '#platform/files.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { socketLink } from '#platform/socket_link.ts'
import { ratio } from '../../bench/ratio.ts'
import { repeatFilm, takeFilm } from './films.ts'
import { framesDuring } from './frames.ts'
import { decodeKeyFrames, fillStrip } from './strip.ts'
import { encode, picturesInMemory, transcode } from './transcoding.ts'

const [app, page] = linkPair()
serveEngine(page)
connectHost(phoneLink(app, socketLink()))

const folder = '/temporary/bench'
const lying = `${folder}/lying.mp4`
const upright = `${folder}/upright.mp4`
const slot = `${folder}/slot.mp4`

export async function measure() {
  await loadDeviceInfo()
  await takeFilm(lying, { width: 1920, height: 1080, rotation: 90 })
  await takeFilm(upright, { width: 1080, height: 1920, rotation: 0 })
  const transcoding = { lying: await costOfSlot(lying), upright: await costOfSlot(upright) }

  let long = `${folder}/long.mp4`
  await repeatFilm(lying, long, 18)
  const fillNewStrip = async () => {
    const newName = `${folder}/${crypto.randomUUID()}.mp4` // a film that the engine does not know
    await files.rename(long, newName)
    long = newName
    await fillStrip(long)
  }
  const strip = await ratio(fillNewStrip, () => decodeKeyFrames(long), 7)

  const atRest = await framesDuring(() => new Promise((resolve) => setTimeout(resolve, 2000)))
  const busy = await framesDuring(() => Promise.all([transcode(lying, slot), fillNewStrip()]))
  return { transcoding, strip, frame: busy.mean / atRest.mean, longestFrame: busy.longest }
}
Object.assign(window, { measure })

async function costOfSlot(film: string): Promise<number> {
  await transcode(film, slot)
  const pictures = await picturesInMemory(slot)
  const cost = await ratio(
    () => transcode(film, slot),
    () => encode(pictures),
    5,
  )
  for (const picture of pictures) picture.close()
  return cost
}
