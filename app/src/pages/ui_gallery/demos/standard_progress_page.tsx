/*
 * Shows a progress ring whose colour, size, progress and thickness change by taps, with all four
 * settings in one state object that the reset replaces.
 */
import { useState } from 'react'
import { PMProgressWidget } from '#app/components/standard/standard_progress_widget.tsx'
import { DemoButton } from '#app/pages/ui_gallery/demo_button.tsx'
import { colorAfter, ResettablePage, Stage } from '#app/pages/ui_gallery/demos/stage.tsx'

const initial = { colorChanges: 0, percent: 0.1, radius: 20, lineWidth: 3 }

export function StandardProgressPage() {
  const [look, setLook] = useState(initial)
  // The remaining fields bear the names of the ring's props, so they can be spread onto it; only
  // the count of colour changes needs converting.
  const { colorChanges, ...ring } = look
  const color = colorAfter(colorChanges)
  // Each field has its own step: two taps take `percent` from 0.1 to about 0.2.
  const change = (field: keyof typeof initial, step: number) => () =>
    setLook({ ...look, [field]: look[field] + step })
  return (
    <ResettablePage onReset={() => setLook(initial)}>
      <Stage>
        <PMProgressWidget {...ring} progressColor={color} backColor={color} growsFromEmpty />
      </Stage>
      <DemoButton title="改变颜色" onPressed={change('colorChanges', 1)} />
      <DemoButton title="改变大小" onPressed={change('radius', 1)} />
      <DemoButton title="改变进度" onPressed={change('percent', 0.05)} />
      <DemoButton title="改变粗细" onPressed={change('lineWidth', 0.5)} />
    </ResettablePage>
  )
}
