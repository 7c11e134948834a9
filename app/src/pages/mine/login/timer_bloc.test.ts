/*
 * Drives the countdown with fake timers, so that a hundred seconds pass at once. One test records
 * every state a full run reports, the other samples the state five seconds after each command.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TimerBloc } from '#app/pages/mine/login/timer_bloc.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('counts from 60 to 0, one a second', () => {
  const timer = new TimerBloc()
  const states: string[] = []
  timer.state.listen(({ kind, seconds }) => states.push(`${kind} ${seconds}`))
  timer.start()
  vi.advanceTimersByTime(100_000)
  // Passed runs from 0 to 59, which gives "running 60" down to "running 1". The 40 seconds after
  // the end must add nothing.
  const running = Array.from({ length: 60 }, (_, passed) => `running ${60 - passed}`)
  expect(states).toEqual([...running, 'finished 0'])
})

test('can be started anew, paused and reset, and leaves no ticks behind', () => {
  const timer = new TimerBloc()
  const after = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000)
    return `${timer.state.value.kind} ${timer.state.value.seconds}`
  }
  // Neither has an effect on a countdown that was not started.
  timer.pause()
  timer.resume()
  expect(after(5)).toBe('ready 60')
  timer.start()
  expect(after(5)).toBe('running 55')
  // Restarts from 60, so five seconds later it is 55 again and not 50.
  timer.start()
  expect(after(5)).toBe('running 55')
  timer.pause()
  expect(after(5)).toBe('paused 55')
  timer.resume()
  expect(after(5)).toBe('running 50')
  timer.reset()
  expect(after(5)).toBe('ready 60')
  timer.start()
  timer.dispose()
  expect(vi.getTimerCount()).toBe(0)
})
