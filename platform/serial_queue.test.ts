/*
 * Records when each piece of work begins and ends, so that any overlap or wrong order shows in one
 * list.
 */
import { expect, test } from 'vitest'
import { SerialQueue } from '#platform/serial_queue.ts'

test('work runs in the order of the calls, also after a failure, and the queue tells when it is idle', async () => {
  const queue = new SerialQueue()
  const steps: string[] = []
  const work = (name: string) => async () => {
    steps.push(`${name} begins`)
    // Waiting for a timer gives other work the chance to cut in.
    await new Promise((resolve) => setTimeout(resolve))
    steps.push(`${name} ends`)
    if (name === 'two') throw new Error('it fails')
    // Queued while idle() is already waiting, which must then wait for this too.
    if (name === 'three') queue.run(work('four')).catch(() => {})
    return name
  }
  const [one, two] = [queue.run(work('one')), queue.run(work('two'))]
  queue.run(work('three')).catch(() => {})
  expect(await one).toBe('one')
  await expect(two).rejects.toThrow('it fails')
  await queue.idle()
  const names = ['one', 'two', 'three', 'four']
  expect(steps).toEqual(names.flatMap((name) => [`${name} begins`, `${name} ends`]))
})
