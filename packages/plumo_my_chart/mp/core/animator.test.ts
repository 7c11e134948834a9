/*
 * Runs the animator on a hand-made clock: requested frames queue up in an array, and `drawFrame`
 * runs them at a chosen time, so phases can be compared exactly.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { Animator } from '#packages/plumo_my_chart/mp/core/animator.ts'

let frames: FrameRequestCallback[]
const drawFrame = (time: number) => {
  // Emptying the queue first makes a frame requested by a callback wait for the next call.
  for (const frame of frames.splice(0)) frame(time)
}

beforeEach(() => {
  frames = []
  vi.stubGlobal('matchMedia', () => ({ matches: false }))
  // `push` returns the new length, at least 1, which serves as the handle; 0 would read as not
  // animating.
  vi.stubGlobal('requestAnimationFrame', (frame: FrameRequestCallback) => frames.push(frame))
  vi.stubGlobal('cancelAnimationFrame', () => frames.splice(0))
  return () => vi.unstubAllGlobals()
})

test('data appear from left to right at their whole height; a second start changes nothing', () => {
  const phases: number[] = []
  const animator = new Animator(() => phases.push(animator.phaseX))
  animator.animateX(500)
  expect(animator.phaseX).toBe(0)
  for (const time of [1000, 1125, 1250]) drawFrame(time)
  animator.animateX(500)
  for (const time of [1400, 1600, 1700]) drawFrame(time)
  // Time counts from the first frame at 1000, so 1125 gives 125 / 500 = 0.25. 1400 still gives
  // 0.8, 1600 is capped at 1, and 1700 finds no frame.
  expect(phases).toEqual([0, 0.25, 0.5, 0.8, 1])
  expect(animator).toMatchObject({ phaseY: 1, isAnimating: false })
})

test('both phases ease in and out; a reset shows everything and lets a new start in', () => {
  const animator = new Animator(() => {})
  animator.animateXY(1000)
  drawFrame(0)
  drawFrame(250)
  expect(animator).toMatchObject({ phaseX: 0.125, phaseY: 0.125 })
  drawFrame(750)
  expect(animator.phaseY).toBe(0.875)
  animator.reset()
  expect(animator).toMatchObject({ phaseX: 1, phaseY: 1, isAnimating: false })
  animator.animateX(100)
  expect(animator.isAnimating).toBe(true)
})
