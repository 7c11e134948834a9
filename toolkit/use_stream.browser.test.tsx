/*
 * Records what the hook returns on each render of a small view, so that the tests can count
 * renders as well as compare values. `flushSync` finishes a render and its layout effects before
 * the next line, so nothing has to wait.
 */
import { useLayoutEffect } from 'react'
import { flushSync } from 'react-dom'
import { createRoot, type Root } from 'react-dom/client'
import { BehaviorSubject, type Observable, Subject } from 'rxjs'
import { beforeEach, expect, test } from 'vitest'
import { useStream } from '#toolkit/use_stream.ts'

let root: Root
let rendered: unknown[]
function View({ stream, onMount }: { stream: Observable<unknown>; onMount?: () => void }) {
  rendered.push(useStream(stream))
  return onMount ? <Child onMount={onMount} /> : null
}

/**
 * Layout effects of a child run before its parent's, so `onMount` comes after the view's first
 * render but before its hook subscribes.
 */
function Child({ onMount }: { onMount: () => void }) {
  useLayoutEffect(onMount, [onMount])
  return null
}

beforeEach(() => {
  rendered = []
  root = createRoot(document.body.appendChild(document.createElement('div')))
})

test('gives what the stream holds at once, then each event, also with the same object', () => {
  const list = ['same object']
  const lists = new BehaviorSubject(list)
  flushSync(() => root.render(<View stream={lists} />))
  expect(rendered).toEqual([list])
  flushSync(() => lists.next(list))
  expect(rendered).toEqual([list, list])
  root.unmount()
  expect(lists.observed).toBe(false)
})

test('follows a stream that is exchanged, and shows nothing of the old one', () => {
  const words = new BehaviorSubject('old')
  flushSync(() => root.render(<View stream={words} />))
  const events = new Subject()
  flushSync(() => root.render(<View stream={events} />))
  // The pass that meets the new stream still returns 'old' before React repeats it, so only the
  // last entry counts.
  expect(rendered.at(-1)).toBeUndefined()
  expect(words.observed).toBe(false)
  flushSync(() => events.next('event'))
  expect(rendered.at(-1)).toBe('event')
  flushSync(() => root.render(<View stream={words} />))
  expect(rendered.at(-1)).toBe('old')
})

test('shows what has come between the first render and the subscription', () => {
  const words = new BehaviorSubject('first')
  flushSync(() => root.render(<View stream={words} onMount={() => words.next('second')} />))
  expect(rendered).toEqual(['first', 'second'])
})
