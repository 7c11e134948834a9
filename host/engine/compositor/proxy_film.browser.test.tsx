/*
 * Paints a one-second film, has `writeProxy` copy it while the callbacks interrupt the work twice,
 * and then compares the packet timestamps of both files, where a repeated or lost frame would
 * show.
 */
import { EncodedPacketSink, type InputVideoTrack } from 'mediabunny'
import { expect, test } from 'vitest'
import { writeProxy } from '#host/engine/compositor/proxy_film.ts'
import { openFilm, saveFilm } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'

startEngine()

test('a proxy whose writing was interrupted has each frame once', async () => {
  const [clip, proxy] = ['clip', 'proxy'].map((name) => `/temporary/proxy film/${name}.mp4`) as [
    string,
    string,
  ]
  const paint = (context: OffscreenCanvasRenderingContext2D) => context.fillRect(0, 0, 64, 64)
  await saveFilm(clip, { width: 64, height: 64, seconds: 1, paint })
  let asked = 0
  let begun = 0
  await writeProxy(clip, proxy, new AbortController().signal, {
    hasRoom: async () => true,
    async mayBegin() {
      begun += 1
    },
    async mayGoOn() {
      asked += 1
      // Call 1 refuses before a frame is added. Calls 2 to 11 let ten frames through, and call 12
      // stops at the eleventh, which is read again: three beginnings in all.
      return asked !== 1 && asked !== 12
    },
  })
  expect(begun).toBe(3)
  expect(await timesOf(proxy)).toEqual(await timesOf(clip))
})

async function timesOf(path: string): Promise<number[]> {
  const track = (await openFilm(path).getPrimaryVideoTrack()) as InputVideoTrack
  const times: number[] = []
  for await (const { timestamp } of new EncodedPacketSink(track).packets()) {
    times.push(Math.round(timestamp * 1000))
  }
  return times
}
