import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { BehaviorSubject, type Observable, Subject } from 'rxjs'
import { expect, test } from 'vitest'
import { useStream } from '#toolkit/use_stream.ts'

const rendered: unknown[] = []
function View({ stream }: { stream: Observable<unknown> }) {
  rendered.push(useStream(stream))
  return null
}

test('gives nothing at first, then every event, and forgets a stream that is exchanged', () => {
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  const list = ['same object']
  const lists = new BehaviorSubject(list)
  flushSync(() => root.render(<View stream={lists} />))
  flushSync(() => lists.next(list))
  expect(rendered.splice(0)).toEqual([undefined, list, list])

  const others = new Subject()
  flushSync(() => root.render(<View stream={others} />))
  expect(rendered).toEqual([undefined])
  expect(lists.observed).toBe(false)
  root.unmount()
  expect(others.observed).toBe(false)
})
