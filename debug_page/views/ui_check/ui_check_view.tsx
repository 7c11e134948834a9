/*
 * Asks the app for a picture of its screen together with the widgets on it, and lays a button over
 * the picture for each direct child of the root widget. UiCheckView owns the state, which is the
 * capture and the selected node; Boxes receives both and reports a press through onSelect. The
 * selected node then passes through factsOf, which turns it into rows for the side column.
 */
import { useState } from 'react'
import { post } from '#debug_page/connection/calls.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { Empty } from '#debug_page/parts/empty.tsx'
import { KeyValues } from '#debug_page/parts/key_values.tsx'
import layout from '#debug_page/parts/layout.module.css'
import styles from '#debug_page/views/ui_check/ui_check_view.module.css'
import type { ScreenCapture, WidgetNode } from '#packages/q_debug_tools/contract.ts'

/**
 * The tool that shows the sizes, positions and styles of visible elements on a picture of the app.
 */
export function UiCheckView() {
  const [shot, setShot] = useState<ScreenCapture | null>(null)
  // An object out of the tree in shot, not a copy, since Boxes finds the pressed button by
  // identity.
  const [selected, setSelected] = useState<WidgetNode | null>(null)
  const capture = async () => {
    const taken = await post<ScreenCapture>('/api/uicheck/capture')
    // A node of the old picture would match no button of the new one, yet its facts would still be
    // listed. Both setters run after the reply, so the old picture and selection stay until then.
    setSelected(null)
    setShot(taken)
  }
  return (
    <div className={layout.tool}>
      <div className={layout.bar}>
        <Button kind="primary" icon="camera" onPress={capture}>
          {shot ? '重新截取' : '截取屏幕'}
        </Button>
        <span className={layout.quiet}>尺寸的单位是应用的逻辑像素</span>
      </div>
      {shot ? (
        <div className={layout.columns}>
          <div className={styles.stage}>
            <Boxes shot={shot} selected={selected} onSelect={setSelected} />
          </div>
          <section className={`${layout.column} ${styles.facts}`} aria-label="元素">
            {selected ? <KeyValues rows={factsOf(selected)} /> : <Empty>点选屏幕上的元素</Empty>}
          </section>
        </div>
      ) : (
        <Empty>截取应用当前的屏幕，查看文字、图片和色块的尺寸与样式</Empty>
      )}
    </div>
  )
}

interface BoxesProps {
  readonly shot: ScreenCapture
  readonly selected: WidgetNode | null
  readonly onSelect: (node: WidgetNode) => void
}

function Boxes({ shot, selected, onSelect }: BoxesProps) {
  const { screenWidth, screenHeight, screenshot, rootWidget } = shot
  // Shares of the whole instead of pixels keep the boxes in place at whatever size the picture is
  // drawn: a left of 90 on a screen 360 wide gives 25%.
  const percent = (part: number, whole: number) => `${(part / whole) * 100}%`
  // The largest first, so that small elements lie above those around them.
  const nodes = rootWidget.children.toSorted((a, b) => b.width * b.height - a.width * a.height)
  return (
    <div className={styles.screen} style={{ aspectRatio: `${screenWidth} / ${screenHeight}` }}>
      <img src={`/api/uicheck/${screenshot}`} alt="手机屏幕" />
      {nodes.map((node, index) => (
        <button
          // biome-ignore lint/suspicious/noArrayIndexKey: a picture's nodes never change
          key={index}
          type="button"
          aria-label={node.data ?? node.name}
          aria-pressed={node === selected}
          style={{
            left: percent(node.left, screenWidth),
            top: percent(node.top, screenHeight),
            width: percent(node.width, screenWidth),
            height: percent(node.height, screenHeight),
          }}
          onClick={() => onSelect(node)}
        />
      ))}
    </div>
  )
}

/**
 * Keeps one decimal at most: 12.34 becomes 123.4, then 123, then 12.3, while 48 stays 48.
 */
const rounded = (size: number) => String(Math.round(size * 10) / 10)

/**
 * Only null drops the data row; an empty string keeps it. Without attrs the list ends at top.
 */
function factsOf({ name, data, width, height, left, top, attrs }: WidgetNode): [string, string][] {
  return [
    ['name', name],
    ...(data === null ? [] : [['data', data] as [string, string]]),
    ['width', rounded(width)],
    ['height', rounded(height)],
    ['left', rounded(left)],
    ['top', rounded(top)],
    ...Object.entries(attrs ?? {}).map(([key, value]): [string, string] => [key, String(value)]),
  ]
}
