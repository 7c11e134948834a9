/*
 * Downloads fonts from a local HTTP server into the phone's files, with a fake FontFace and
 * `document.fonts` in place of the browser's. Each request uses up one entry of `answers`. Both
 * tests add to `registered`, so the second also finds the family of the first.
 */
import { once } from 'node:events'
import { createServer, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { downloadFont } from '#app/utils/font_res_manager.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'

const answers: ((response: ServerResponse) => void)[] = []
/**
 * With no answer queued a request stays open, so a download too many makes the test time out.
 */
const server = createServer((_, response) => answers.shift()?.(response))
let url: string

const send = (bytes: string) => (response: ServerResponse) => response.end(bytes)

const registered: string[] = []
/** The browser's class, which accepts every font that is complete. */
class FontFace {
  constructor(
    readonly family: string,
    readonly bytes: Uint8Array,
  ) {}
  async load() {
    if (new TextDecoder().decode(this.bytes) !== 'whole font') throw new SyntaxError('no font')
    return this
  }
}

startDevice()
beforeAll(async () => {
  await once(server.listen(0, '127.0.0.1'), 'listening')
  url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/font`
  vi.stubGlobal('FontFace', FontFace)
  vi.stubGlobal('document', {
    fonts: { add: ({ family }: FontFace) => registered.push(family) },
  })
})
afterAll(() => {
  server.close()
  server.closeAllConnections()
})

test('a font whose download was interrupted is downloaded again, but only once', async () => {
  answers.push(
    (response) => {
      // Ten bytes are promised, the length of "whole font", but the connection breaks after five.
      response.writeHead(200, { 'content-length': 10 })
      response.write('whole', () => response.destroy())
    },
    (response) => response.writeHead(404).end('no font'),
    send('whole font'),
  )
  await expect(downloadFont('Din1451', url)).rejects.toThrow()
  await expect(downloadFont('Din1451', url)).rejects.toThrow('404')
  // A file left by either failure would count as downloaded, and the next call would not fetch it.
  expect(await files.list('/documents/res/font')).toEqual([])
  // One answer is left for these three calls: the first two share a single load, and the third
  // finds it done.
  await Promise.all([downloadFont('Din1451', url), downloadFont('Din1451', url)])
  await downloadFont('Din1451', url)
  expect(registered).toEqual(['Din1451'])
  expect(await files.readText('/documents/res/font/Din1451.ttf')).toBe('whole font')
})

test('a font on the phone needs no network, but one that is broken is fetched again', async () => {
  await files.writeText('/documents/res/font/Roboto.ttf', 'whole font')
  await downloadFont('Roboto', url)
  await files.writeText('/documents/res/font/f-7.ttf', 'whole')
  // The broken file exists, so nothing is fetched. Its failed load removes it, which lets the next
  // call download the font.
  await expect(downloadFont('f-7', url)).rejects.toThrow('no font')
  answers.push(send('whole font'))
  await downloadFont('f-7', url)
  expect(registered).toEqual(['Din1451', 'Roboto', 'f-7'])
})
