/*
 * Shows a loading ring whose colour and stroke width grow by taps, with both settings in one state
 * object that the reset replaces.
 */
import { useState } from 'react'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import { DemoButton } from '#app/pages/ui_gallery/demo_button.tsx'
import { colorAfter, ResettablePage, Stage } from '#app/pages/ui_gallery/demos/stage.tsx'

/**
 * `colorChanges` counts taps and becomes a colour in `colorAfter`; `strokeWidth` is used directly,
 * so one tap takes it from 1.5 to 2.5.
 */
const initial = { colorChanges: 0, strokeWidth: 1.5 }

export function StandardLoadingPage() {
  const [look, setLook] = useState(initial)
  const change = (field: keyof typeof initial) => () =>
    setLook({ ...look, [field]: look[field] + 1 })
  return (
    <ResettablePage onReset={() => setLook(initial)}>
      <Stage>
        <PMLoadingWidget color={colorAfter(look.colorChanges)} strokeWidth={look.strokeWidth} />
      </Stage>
      <DemoButton title="改变颜色" onPressed={change('colorChanges')} />
      <DemoButton title="改变粗细" onPressed={change('strokeWidth')} />
    </ResettablePage>
  )
}
