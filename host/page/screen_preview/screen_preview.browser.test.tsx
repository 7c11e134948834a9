/*
 * Runs the preview service from end to end: calls go from the app's side of a link pair to
 * `serveScreenPreview` on the host's side, and the reported pictures gather in `pictures`. The
 * first two tests share one `screen` and depend on their order, since the first leaves it blue and
 * the second expects that colour. The last two call `drawScreen` and `startScreenFilm` directly.
 */
import { ALL_FORMATS, BufferSource, EncodedPacketSink, Input } from 'mediabunny'
import { beforeAll, expect, test } from 'vitest'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { drawScreen } from '#host/page/screen_preview/draw_screen.ts'
import { startScreenFilm } from '#host/page/screen_preview/screen_film.ts'
import { serveScreenPreview } from '#host/page/screen_preview/screen_preview.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { bridgeToHost, serveHostCalls } from '#platform/bridge.ts'
import { files } from '#platform/files.ts'
import { fontFiles } from '#platform/fonts.ts'
import { linkPair } from '#platform/host_link.ts'
import { screenPreviewChannel } from '#platform/screen_preview.ts'

startEngine()
const [app, host] = linkPair()
const preview = bridgeToHost(screenPreviewChannel, app)
const screen = document.body.appendChild(document.createElement('div'))
// The odd width shows the rounding to even sides: 101 & ~1 is 100, the width expected of the film.
screen.style.cssText = 'width: 101px; height: 200px; background: rgb(255, 0, 0)'
const pictures: Uint8Array[] = []

beforeAll(() => {
  serveScreenPreview(host, screen)
  const onPreviewData = ({ data }: { readonly data: Uint8Array }) => {
    pictures.push(data)
  }
  serveHostCalls(screenPreviewChannel, { onPreviewData }, app)
})

async function colourOf(picture: Uint8Array): Promise<number[]> {
  const bitmap = await createImageBitmap(new Blob([new Uint8Array(picture)]))
  const context = new OffscreenCanvas(1, 1).getContext('2d') as OffscreenCanvasRenderingContext2D
  // Shifted so that the canvas's single pixel shows the point (20, 20) of the picture.
  context.drawImage(bitmap, -20, -20)
  // Reduces each channel to four levels, so that JPEG losses do not count: 254 / 85 still rounds
  // to 3. The last value is alpha, 3 when opaque.
  return [...context.getImageData(0, 0, 1, 1).data].map((value) => Math.round(value / 85))
}

test('pictures come as the screen changes, until nobody wants them', async () => {
  expect((await preview.state()).data).toEqual({ previewing: false, recording: false })
  await preview.startPreview()
  // Undefined until the first picture has arrived, which keeps the poll going.
  await expect.poll(async () => pictures[0] && colourOf(pictures[0])).toEqual([3, 0, 0, 3])
  screen.style.background = 'rgb(0, 0, 255)'
  await expect.poll(async () => colourOf(pictures.at(-1) as Uint8Array)).toEqual([0, 0, 3, 3])
  expect(await preview.lastPreviewJpg()).toEqual(pictures.at(-1))
  await preview.stopPreview()
  expect((await preview.state()).data).toMatchObject({ previewing: false })
})

test('writes a picture and a film', async () => {
  const picture = '/support/screen/screenshot-2026-01-02 03:04:05.png'
  expect(await preview.takeCapture({ fileAbsolutePath: picture })).toMatchObject({ code: 0 })
  expect(await colourOf(await files.read(picture))).toEqual([0, 0, 3, 3])

  const fileAbsolutePath = '/support/screen/film.mp4'
  await preview.startRecordToFile({ fileAbsolutePath })
  // The refusal comes as an answer with code 1, not as a rejected promise.
  expect(await preview.startRecordToFile({ fileAbsolutePath })).toMatchObject({ code: 1 })
  // The film shows its last picture until `finish`, so this wait counts in full towards the
  // duration, even if no further frame was drawn.
  await new Promise((resolve) => setTimeout(resolve, 1200))
  expect(await preview.stopRecordToFile()).toMatchObject({ code: 0, data: fileAbsolutePath })
  expect(await preview.stopRecordToFile()).toMatchObject({ code: 1 })
  using film = new Input({
    formats: ALL_FORMATS,
    source: new BufferSource(await files.read(fileAbsolutePath)),
  })
  const track = await film.getPrimaryVideoTrack()
  expect([track?.displayWidth, track?.displayHeight]).toEqual([100, 200])
  expect(await film.computeDuration()).toBeGreaterThan(1.1)
})

test('texts are drawn in the fonts that the app has loaded', async () => {
  const path = '/support/numbers.ttf'
  const font = await (await fetch('/assets/fonts/Din1451.ttf')).arrayBuffer()
  await files.write(path, new Uint8Array(font))
  document.fonts.add(await new FontFace('Numbers', font).load())
  // `document.fonts` serves the page's own layout, while `appFonts` finds the font through this
  // entry and reads its bytes from `files`. The drawing needs the second, the measured width the
  // first.
  fontFiles.set('Numbers', { path, weight: 400 })
  const text = document.createElement('div')
  text.style.cssText = 'width: 200px; font: 40px Numbers, monospace'
  const line = text.appendChild(document.createElement('span'))
  line.textContent = '0000'
  document.body.append(text)

  const picture = (await drawScreen(text, 1)).getContext('2d')?.getImageData(0, 0, 200, 40)
  // Takes the red value of each of the 200 × 40 pixels and keeps the columns of the dark ones:
  // index 450 lies in row 2, column 50.
  const inked = Array.from({ length: 8000 }, (_, index) => index)
    .filter((index) => (picture?.data[index * 4] ?? 255) < 100)
    .map((index) => index % 200)
  const { width } = line.getBoundingClientRect()
  // The rightmost ink has to end where the page's own layout ends the line, which a font of
  // another width would miss.
  expect(Math.abs(Math.max(...inked) - width)).toBeLessThan(5)
})

test('a film that ends while a picture is being encoded has each of them once', async () => {
  const path = '/support/screen/short film.mp4'
  const picture = document.createElement('canvas')
  const film = await startScreenFilm(path, picture)
  // Gives the first picture a duration, as one shown for no time is not added.
  await new Promise((resolve) => setTimeout(resolve, 100))
  const showing = film.show(picture)
  // Lets the clock move on while `show` may still await the encoder. It has already set `shownAt`
  // to about 0.1, so `finish` adds the short rest from there rather than from 0 again.
  await new Promise((resolve) => setTimeout(resolve))
  await film.finish()
  await showing
  const times: number[] = []
  await readFilm(path, async (written) => {
    const packets = new EncodedPacketSink(await videoTrack(written))
    for await (const { timestamp } of packets.packets()) times.push(timestamp)
  })
  // One packet from `show` and one from `finish`; the set would be smaller if both began at the
  // same time.
  expect([times.length, new Set(times).size]).toEqual([2, 2])
})
