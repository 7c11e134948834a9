/*
 * Joins both halves of the page's service by a message channel within one page, and takes a real
 * worker through an answer, an error and its end.
 */
import { expect, test } from 'vitest'
import { pageWorkers, servePageWorkers } from '#host/engine/worker/page_workers.ts'

/** Adds the bytes that it is given, and holds a lock for as long as it lives. */
const script = `
  navigator.locks.request('adding', () => new Promise(() => {}))
  self.onmessage = ({ data }) => {
    if (!data.length) throw new Error('nothing to add')
    self.postMessage(data.reduce((sum, value) => sum + value, 0))
  }`

test('a worker that the page has started answers, tells of its failures, and ends', async () => {
  const { port1, port2 } = new MessageChannel()
  servePageWorkers(port1)
  const PageWorker = pageWorkers(port2)
  const worker = new PageWorker(URL.createObjectURL(new Blob([script])))
  const answer = () =>
    new Promise<Event>((resolve) => {
      // One kind of event is awaited through a listener and the other through a property, so both
      // ways of listening are tried.
      worker.addEventListener('message', resolve, { once: true })
      worker.onerror = resolve
    })

  const bytes = new Uint8Array([1, 2, 3])
  worker.postMessage(bytes, [bytes.buffer])
  expect(await answer()).toMatchObject({ data: 6 })
  // The buffer was handed over, not copied, so nothing is left on this side.
  expect(bytes).toHaveLength(0)
  worker.postMessage(new Uint8Array())
  expect(await answer()).toMatchObject({ message: expect.stringMatching('nothing to add') })

  worker.terminate()
  // The worker's lock is never given back by its script, so this request is granted only once the
  // worker has really ended.
  expect(await navigator.locks.request('adding', () => 'free')).toBe('free')
})
