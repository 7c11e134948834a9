/*
 * Runs `startWorker` by way of the page, with both ends of the channel in one page. The first test
 * follows a real worker from its first answer to its end; the second puts a false `Worker` in its
 * place to bring about a message that comes too late.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import {
  servePageWorkers,
  startWorker,
  startWorkersInPage,
} from '#host/engine/worker/start_worker.ts'

/**
 * The port is kept in a variable of the module, so this holds for both tests.
 */
const { port1, port2 } = new MessageChannel()
servePageWorkers(port1)
startWorkersInPage(port2)

/** Adds the bytes that it is given, and holds a lock for as long as it lives. */
const script = `
  navigator.locks.request('adding', () => new Promise(() => {}))
  self.onmessage = ({ data }) => {
    if (!data.length) throw new Error('nothing to add')
    self.postMessage(data.reduce((sum, value) => sum + value, 0))
  }`

test('a worker that the page has started answers, tells of its failures, and ends', async () => {
  const worker = startWorker(URL.createObjectURL(new Blob([script], { type: 'text/javascript' })))
  const answer = () =>
    new Promise<Event>((resolve) => {
      worker.onmessage = resolve
      worker.onerror = resolve
    })

  const bytes = new Uint8Array([1, 2, 3])
  worker.postMessage(bytes, [bytes.buffer])
  expect(await answer()).toMatchObject({ data: 6 })
  expect(bytes).toHaveLength(0)
  worker.postMessage(new Uint8Array(), [])
  expect(await answer()).toMatchObject({ message: expect.stringMatching('nothing to add') })

  worker.terminate()
  expect(await navigator.locks.request('adding', () => 'free')).toBe('free')
})

test('a picture that comes when its worker has ended is closed', async () => {
  // Sends a picture from within `terminate`, before the page closes the link, so the report
  // arrives when the parent has already marked the worker as over.
  class LateWorker {
    onmessage = (_: MessageEvent) => {}
    terminate() {
      const look = { format: 'RGBA', codedWidth: 1, codedHeight: 1, timestamp: 0 } as const
      const data = new VideoFrame(new Uint8Array(4), look)
      this.onmessage(new MessageEvent('message', { data }))
    }
  }
  vi.stubGlobal('Worker', LateWorker)
  // Watched on the prototype, since the frame that arrives is another object than the one sent.
  const close = vi.spyOn(VideoFrame.prototype, 'close')
  onTestFinished(() => void vi.unstubAllGlobals())
  onTestFinished(() => close.mockRestore())

  const worker = startWorker('')
  worker.onmessage = () => expect.unreachable()
  worker.terminate()
  // The order to end and the picture each cross the channel first, so the closing has to be waited
  // for.
  await expect.poll(() => close.mock.calls.length).toBe(1)
})
