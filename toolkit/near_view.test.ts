/*
 * Feeds made-up reports to `watchNearness` through a stubbed `IntersectionObserver` and checks
 * which listeners hear what, and in which order.
 */
import { expect, test, vi } from 'vitest'
import { watchNearness } from '#toolkit/near_view.ts'

test('the last of several reports counts, and the element in the middle hears first', () => {
  let report: (entries: object[]) => void = () => {}
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(callback: typeof report) {
        // Runs when the first `watchNearness` call creates the shared observer.
        report = callback
      }
      observe() {}
    },
  )
  const heard: string[] = []
  const watched = (name: string) => {
    const target = {} as Element
    watchNearness(target, (isNear) => heard.push(`${name} ${isNear}`))
    return (isIntersecting: boolean, top: number) => ({
      target,
      isIntersecting,
      boundingClientRect: { top, bottom: top + 100 },
      rootBounds: { top: 0, bottom: 800 },
    })
  }
  const low = watched('low')
  const middle = watched('middle')

  // A page that slides in from below.
  report([low(false, 1400), middle(false, 1050), low(true, 700), middle(true, 350)])
  // Against a viewport centre of 400, middle spans 350 to 450 and has remoteness 0; low spans 700
  // to 800 and has 700.
  expect(heard).toEqual(['middle true', 'low true'])
})
