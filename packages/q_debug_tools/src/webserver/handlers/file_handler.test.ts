/*
 * Tests the file routes over HTTP on a running server, so that the PIN check, the storing of
 * uploads and the sending of files take part. One server serves all tests, and each test starts
 * with a new folder that holds only a.txt with the text `old`. Uploads pass through a temporary
 * folder, which some tests watch until it is empty. Requests go through fetch, except for one
 * through node:http that has to break off halfway.
 */
import { request as sendRequest } from 'node:http'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { fromBuffer } from 'yauzl'
import { startDevice } from '#host/testing/start_device.ts'
import { replaceDebugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { WebServer } from '#packages/q_debug_tools/src/webserver/web_server.ts'
import { directories, files } from '#platform/files.ts'

startDevice()
const server = WebServer.instance
const folder = `${directories.support}/logs`
replaceDebugPrint(() => {})
beforeAll(() => server.start())
afterAll(() => server.stop())
beforeEach(async () => {
  await files.remove(folder)
  await files.writeText(`${folder}/a.txt`, 'old')
})

/**
 * `init` is spread last, so its `headers` replace the PIN instead of adding to it. A test with
 * headers of its own must repeat the PIN.
 */
const call = (route: string, init?: RequestInit) =>
  fetch(`${server.url}/api/file${route}`, { headers: { pin: server.pin }, ...init })

const post = async (route: string, body: object) =>
  (await call(route, { method: 'POST', body: JSON.stringify(body) })).json()

/**
 * The field `other` comes first to show that only the part called `file` is kept. No content type
 * is set, since fetch adds it with the boundary.
 */
function upload(name: string, content: string, query = '') {
  const body = new FormData()
  body.append('other', 'x')
  body.append('file', new File([content], name))
  return call(`/upload?path=${encodeURIComponent(folder)}${query}`, { method: 'POST', body })
}

test('an upload replaces a file only on demand, and stays in its folder', async () => {
  // Without `replace` the old file stays, and the new one becomes a-1.txt.
  await upload('a.txt', 'new')
  // Only the part after the last slash counts, so this file lands in the folder as b.txt.
  await upload('../../b.txt', 'b')
  expect(await files.list(folder)).toEqual(['a-1.txt', 'a.txt', 'b.txt'])
  await upload('a.txt', 'newer', '&replace=TRUE')
  expect(await files.readText(`${folder}/a.txt`)).toBe('newer')
  expect((await upload('..', '')).status).toBe(500)
  // The refused file must vanish as well. It may do so after the reply, hence the polling.
  await expect.poll(() => files.list(`${directories.temporary}/uploads`)).toEqual([])
})

test('an interrupted upload does not change any file', async () => {
  // Asks for replacement, so a.txt would change if the phone accepted half a file.
  const request = sendRequest(`${server.url}/api/file/upload?path=${folder}&replace=true`, {
    method: 'POST',
    headers: { pin: server.pin, 'content-type': 'multipart/form-data; boundary=x' },
  })
  // Breaking off the request can emit an error, which Node throws if nobody listens for it.
  request.on('error', () => {})
  request.write('--x\r\ncontent-disposition: form-data; name="file"; filename="a.txt"\r\n\r\nhalf')
  const uploads = () => files.list(`${directories.temporary}/uploads`)
  // Waits until the phone has begun to store the file. Broken off earlier, the request would prove
  // nothing.
  await expect.poll(uploads).toHaveLength(1)
  request.destroy()
  await expect.poll(uploads).toHaveLength(0)
  expect(await files.readText(`${folder}/a.txt`)).toBe('old')
})

test('the phone does not store uploaded files without the PIN', async () => {
  const body = new FormData()
  body.append('file', new File(['x'], 'x'))
  // The empty headers take the PIN away. The folder is missing too, which alone would give 500, so
  // 403 shows that the PIN is checked first.
  const { status } = await call('/upload', { method: 'POST', body, headers: {} })
  expect(status).toBe(403)
})

test('a folder is downloaded as an archive, which is deleted afterwards', async () => {
  await files.writeText(`${folder}/deep/ü.txt`, 'b')
  const reply = await call(`/download?path=${folder}`)
  expect(reply.headers.get('content-disposition')).toMatch(/filename="logs_zip_\d+\.zip"$/)
  const names: string[] = []
  const archive = Buffer.from(await reply.arrayBuffer())
  await new Promise((resolve, reject) => {
    // Without the option `lazyEntries`, yauzl goes through the entries by itself and emits `end`
    // after the last one.
    fromBuffer(archive, (error, zip) => {
      if (error) return reject(error)
      zip.on('entry', ({ fileName }) => names.push(fileName)).on('end', resolve)
    })
  })
  expect(names.sort()).toEqual(['logs/a.txt', 'logs/deep/ü.txt'])
  // Only the folder for uploads is left once the archive has been sent.
  await expect.poll(() => files.list(directories.temporary)).toEqual(['uploads'])
})

test('renaming does not replace another file', async () => {
  await files.writeText(`${folder}/b.txt`, 'b')
  const [path, newPath] = [`${folder}/a.txt`, `${folder}/b.txt`]
  expect((await post('/rename', { path, newPath })).message).toBe(
    `rename failed, file exist: ${newPath}`,
  )
  expect(await files.readText(newPath)).toBe('b')
  // These stand between two files that exist, to show that a failure does not stop the deletions
  // after it.
  const unknown = ['/support/none', '/sdcard/none']
  expect((await post('/delete', { pathList: [path, ...unknown, newPath] })).data).toEqual({
    successTask: [path, newPath],
    failedTask: unknown,
  })
})

// The file has ten bytes, at positions 0 to 9, and both ends of a range are included, so 2-4 is
// three bytes. An end beyond the file is cut to 9, a start beyond it gives 416, and several ranges
// at once get the whole file.
test.each([
  [undefined, 200, '0123456789', null],
  ['bytes=0-', 206, '0123456789', 'bytes 0-9/10'],
  ['bytes=2-4', 206, '234', 'bytes 2-4/10'],
  ['bytes=8-99', 206, '89', 'bytes 8-9/10'],
  ['bytes=20-', 416, '', 'bytes */10'],
  ['bytes=1-2,4-5', 200, '0123456789', null],
])('reads the range %s', async (range, status, content, contentRange) => {
  await files.writeText(`${folder}/film`, '0123456789')
  // Spreading undefined adds nothing, so the first case sends no range.
  const headers = { pin: server.pin, ...(range && { range }) }
  const reply = await call(`/read/${folder}/film`, { headers })
  expect(reply.status).toBe(status)
  expect(reply.headers.get('content-range')).toBe(contentRange)
  expect(await reply.text()).toBe(content)
})

test.each([
  ['voice.m4a', 'audio/mp4'],
  ['voice', 'video/mp4'],
  ['notes', 'application/octet-stream'],
])('the type of %s is told by its name, or else by its first bytes', async (name, mime) => {
  await files.writeText(`${folder}/${name}`, name === 'notes' ? 'text' : '\0\0\0 ftypM4A ')
  const reply = await call(`/type?path=${folder}/${name}`)
  expect((await reply.json()).data.mime).toBe(mime)
})

test('a cached file is not sent again', async () => {
  const first = await call(`/read/${folder}/a.txt`)
  const headers = { pin: server.pin, 'if-none-match': first.headers.get('etag') ?? '' }
  expect((await call(`/read/${folder}/a.txt`, { headers })).status).toBe(304)
  // `new` is as long as `old`, so an etag made from the size alone would fail here.
  await files.writeText(`${folder}/a.txt`, 'new')
  expect((await call(`/read/${folder}/a.txt`, { headers })).status).toBe(200)
})

test('a file that is opened as a page cannot run scripts', async () => {
  await files.writeText(`${folder}/drawing.svg`, '<svg xmlns="http://www.w3.org/2000/svg"/>')
  // The header must be on a whole reply and on a part of a file alike.
  for (const headers of [{ pin: server.pin }, { pin: server.pin, range: 'bytes=0-' }]) {
    const reply = await call(`/read/${folder}/drawing.svg`, { headers })
    expect(reply.headers.get('content-security-policy')).toBe('sandbox')
  }
})
