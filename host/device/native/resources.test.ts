/*
 * Runs the template and effect services of a started device against a local HTTP server that
 * answers with prepared archives. Calls return before a download ends, so the tests wait for the
 * reports that both callback channels put into one mock. The tests share the device's disk and
 * build on each other: the folder unpacked by the first one is expected by the failure cases.
 */
import { once } from 'node:events'
import { createServer, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { strToU8, zipSync } from 'fflate'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { networkSwitchChannel } from '#host/device/connectivity.ts'
import { type ShareSheetService, shareSheetChannel } from '#host/device/native/share_sheet.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { addService, createRpcClient } from '#packages/plumo_grpcx/index.ts'
import { files } from '#platform/files.ts'
import { hostLink } from '#platform/host_link.ts'
import { hostService, serveHostService } from '#platform/host_service.ts'
import * as effects from '#proto/gen/download_pb.js'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import * as templates from '#proto/gen/template_resource_pb.js'

const device = startDevice()
const template = createRpcClient(templates.ResourceChannel)
const effect = createRpcClient(effects.ResourceDownloadChannel)
const reports = vi.fn()
/**
 * Keyed by path; a path without an answer gets a 404. Entries outlive the test that sets them.
 */
const answers = new Map<string, (response: ServerResponse) => unknown>()
const asked: string[] = []
let origin = ''

const server = createServer(({ url = '' }, response) => {
  // Noted before the answer is looked up, so that failed requests count too.
  asked.push(url)
  const answer = answers.get(url)
  if (answer) answer(response)
  else response.writeHead(404).end()
})

beforeAll(async () => {
  // Port 0 lets the system choose a free port, so the origin is known only after this wait.
  await once(server.listen(0, '127.0.0.1'), 'listening')
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  await device.restart({ siteAddresses: { '.plumo.example': origin } })
  for (const service of [templates.ResourceCallbackChannel, effects.ResourceCallbackChannel]) {
    addService(service, {
      onResourceStatusChanged({ fileInfo, status }) {
        reports(fileInfo?.hash, status)
      },
    })
  }
})
afterAll(() => server.close())
beforeEach(() => {
  reports.mockClear()
  // Emptied in place, because the server's handler pushes to this same array.
  asked.length = 0
})

const archive = (entries: Record<string, string>) =>
  zipSync(Object.fromEntries(Object.entries(entries).map(([name, text]) => [name, strToU8(text)])))
const info = (hash: string) => ({ fileInfo: { hash, url: `${origin}/${hash}`, ext: 'zip' } })
/**
 * Progress has neither a folder nor an error and is left out, as is a success that does not name
 * its folder yet.
 */
const endsOf = (hash: string) =>
  reports.mock.calls.flatMap(([name, status]) =>
    name === hash && (status.filePath || status.error) ? [status] : [],
  )
async function endOf(hash: string) {
  await expect.poll(() => endsOf(hash)).not.toEqual([])
  return endsOf(hash)[0]
}

test('a template is fetched once for all who ask, and counts as there when it is whole', async () => {
  const bytes = archive({ 'scene.json': '{}', 'photos/one.txt': '第一张' })
  let sendRest = () => {}
  answers.set('/spring', (response) => {
    // With the length announced, the progress can name the total size; an unknown one would be
    // reported as 0.
    response.setHeader('content-length', bytes.length)
    response.write(bytes.subarray(0, 100))
    // The download stays open until the test calls this, which gives time to look at the
    // half-finished state.
    sendRest = () => response.end(bytes.subarray(100))
  })
  expect(await template.getResPath(info('spring'))).toMatchObject({ exists: false })
  // The second call joins the running download of the first, and each call gets its own reports.
  await Promise.all([template.unzip(info('spring')), template.unzip(info('spring'))])
  await expect.poll(() => reports).toHaveBeenCalled()
  expect(reports.mock.calls[0]?.[1]).toMatchObject({ totalSize: BigInt(bytes.length) })
  // The bytes so far lie in a temporary file; the resource's own folder appears only after
  // unpacking.
  expect(await template.getResPath(info('spring'))).toMatchObject({ exists: false })

  sendRest()
  const { filePath } = await endOf('spring')
  expect(await template.getResPath(info('spring'))).toMatchObject({ exists: true, path: filePath })
  expect(await files.list(filePath)).toEqual(['photos', 'scene.json'])
  expect(await files.readText(`${filePath}/photos/one.txt`)).toBe('第一张')
  // Two callers, so two ends, though there was one download.
  await expect.poll(() => endsOf('spring')).toHaveLength(2)

  // Both services use the same folder for a hash, so this ends at once without a request.
  await effect.resDownload(info('spring'))
  await expect
    .poll(() => reports)
    .toHaveBeenLastCalledWith('spring', expect.objectContaining({ status: 1, filePath }))
  expect(asked).toEqual(['/spring'])
})

/** Many times its size once it is unpacked. */
const swelling = zipSync(
  Object.fromEntries(
    Array.from({ length: 9 }, (_, part) => [`${part}`, new Uint8Array(60 * 1024 ** 2)]),
  ),
)
const outside = archive({ 'good.txt': 'x', '../outside.txt': 'x' })
// Each row has the hash, the server's answer, a part of the error text and the kind of failure.
// The swelling archive is refused at its third entry, as 3 × 60 MiB exceeds the limit of 128 MiB.
test.each([
  ['missing', null, 'answers with 404', MediaFailure.GONE],
  ['text', (response: ServerResponse) => response.end('no archive'), 'zip', MediaFailure.DAMAGED],
  [
    'swelling',
    (response: ServerResponse) => response.end(swelling),
    'holds too much',
    MediaFailure.DAMAGED,
  ],
  [
    'outside',
    (response: ServerResponse) => response.end(outside),
    'invalid relative path',
    MediaFailure.DAMAGED,
  ],
  [
    'cut',
    (response: ServerResponse) => {
      // Five bytes of the promised 1,000 arrive before the connection breaks. This fails in the
      // transfer, before unpacking, and so does not count as damaged.
      response.setHeader('content-length', 1_000)
      response.write('begun')
      setTimeout(() => response.destroy(), 20)
    },
    'aborted',
    MediaFailure.UNKNOWN,
  ],
])(
  'an archive that fails (%s) leaves nothing behind and can be asked for again',
  async (hash, answer, reason, failure) => {
    if (answer) answers.set(`/${hash}`, answer)
    await effect.resDownload(info(hash))
    const error = expect.stringContaining(reason)
    expect(await endOf(hash)).toMatchObject({ status: 2, error, failure })
    expect(await effect.getResPath(info(hash))).toMatchObject({ exists: false })
    // Needs no polling: the temporary archive is deleted before the error is reported.
    expect(await files.list('/temporary')).toEqual([])
    expect(await files.list('/support/Caches/resource_file/obj')).toEqual(['spring'])

    // Otherwise the next wait would find the old failure and return it.
    reports.mockClear()
    answers.set(`/${hash}`, (response) => response.end(archive({ 'a.txt': 'a' })))
    await effect.resDownload(info(hash))
    const { filePath } = await endOf(hash)
    expect(await files.list(filePath)).toEqual(['a.txt'])
    // The next row again expects nothing but the first test's folder.
    await files.remove(filePath)
  },
)

test('without a network nothing is fetched', async () => {
  const network = hostService(networkSwitchChannel)
  await network.setConnection('none')
  await template.unzip(info('offline'))
  expect(await endOf('offline')).toMatchObject({ error: 'the phone has no network' })
  // The device is shared, so later tests need the network back.
  await network.setConnection('wifi')
  expect(asked).toEqual([])
})

test.each(['', '.', '..', '../x', 'a/b', 'a\\b', 'a\0'])('%j names no resource', async (hash) => {
  // The name is checked before a fetch starts, so the call itself rejects and no report is sent.
  await expect(template.unzip(info(hash))).rejects.toThrow('cannot name a resource')
  await expect(effect.getResPath(info(hash))).rejects.toThrow('cannot name a resource')
  expect(asked).toEqual([])
})

test('a template is unlocked only by a user who shares it', async () => {
  // Must come before the share sheet is served below: with nobody to answer the offer, the
  // template stays locked.
  expect(await template.shareUnlock({ mvId: '7' })).toMatchObject({ value: false })
  const offer = async (id: string) => id === '7'
  const tellReceived = async () => {}
  serveHostService<ShareSheetService>(shareSheetChannel, hostLink, { offer, tellReceived })
  expect(await template.shareUnlock({ mvId: '7' })).toMatchObject({ value: true })
  expect(await template.shareUnlock({ mvId: '8' })).toMatchObject({ value: false })
})
