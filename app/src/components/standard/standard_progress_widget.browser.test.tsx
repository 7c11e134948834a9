/*
 * Checks that the ring jumps straight to each reported share, by rendering three values into one
 * root and reading the computed dash.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { PMProgressWidget } from '#app/components/standard/standard_progress_widget.tsx'

test('the ring shows each report of a download at once', () => {
  const root = createRoot(document.body)
  const colors = { backColor: '#fff', progressColor: '#fff' }
  for (const percent of [0.3, 0.4, 0.5]) {
    flushSync(() =>
      root.render(<PMProgressWidget percent={percent} radius={20} lineWidth={3} {...colors} />),
    )
    const done = document.querySelector('circle:last-child') as SVGCircleElement
    // The ring's path counts as 100 long, so 0.3 gives the dash "30 100", whose first number is
    // the percentage.
    const [length = ''] = getComputedStyle(done).strokeDasharray.split(',')
    expect(Number.parseFloat(length)).toBeCloseTo(100 * percent)
  }
  root.unmount()
})
