/*
 * Lets buttons change the look and behaviour of one `FFloat` bubble while the page is open. All
 * settings sit in one `look` object: numbers grow by one with each tap, booleans flip, and the
 * reset button puts `initial` back. Whether the bubble shows is kept apart from it, in a notifier
 * shared by the bubble and the page's back action.
 */
import { useState } from 'react'
import { FFloat } from '#app/components/standard/f_float.tsx'
import { DemoButton } from '#app/pages/ui_gallery/demo_button.tsx'
import styles from '#app/pages/ui_gallery/demos/pm_bubble_widget.module.css'
import { GalleryPage } from '#app/pages/ui_gallery/gallery_page.tsx'
import { Notifier } from '#toolkit/notifier.ts'

const alignments = [
  'bottomCenter',
  'bottomLeft',
  'bottomRight',
  'topCenter',
  'topLeft',
  'topRight',
] as const
const colors = ['#0000007f', '#ff5252', '#4caf50', '#2196f3', '#ff9800', '#ffffff'] as const
const triangleAlignments = ['start', 'center', 'end'] as const

const initial = {
  corner: 10,
  padding: 10,
  triangleWidth: 12,
  triangleHeight: 6,
  hidesTriangle: false,
  closesByItself: false,
  canTouchOutside: false,
  // The numbers of taps. The first tap selects the first choice.
  alignment: 0,
  color: 0,
  triangleAlignment: 0,
}
type Look = typeof initial
/**
 * Names the fields of `Look` whose type fits `Value`, so that `raise` accepts only numbers and
 * `toggle` only booleans.
 */
type FieldsOf<Value> = {
  [Field in keyof Look]: Look[Field] extends Value ? Field : never
}[keyof Look]

/**
 * Maps a count of taps to a choice and goes round at the end. With six choices, taps 1 and 7 both
 * give index 0. Zero taps give index -1, which holds nothing, so `before` applies until the first
 * tap.
 */
const chosen = <T,>(choices: readonly T[], taps: number, before: T): T =>
  choices[(taps - 1) % choices.length] ?? before

export function PMBubbleWidget() {
  // Made once by the lazy initializer and never replaced, so the bubble and `closeBubble` keep
  // using the same notifier.
  const [isShow] = useState(() => new Notifier(false))
  const [look, setLook] = useState(initial)
  const raise = (field: FieldsOf<number>) => () => setLook({ ...look, [field]: look[field] + 1 })
  const toggle = (field: FieldsOf<boolean>) => () => setLook({ ...look, [field]: !look[field] })
  const closeBubble = () => {
    isShow.value = false
    return true
  }
  // Built even while the triangle is hidden; the bubble then gets `undefined` instead, and the
  // sizes survive in `look`.
  const triangle = {
    width: look.triangleWidth,
    height: look.triangleHeight,
    alignment: chosen(triangleAlignments, look.triangleAlignment, 'end'),
  }
  return (
    <GalleryPage title="UI规范 气泡" onBack={closeBubble}>
      <div className={styles.anchor}>
        <FFloat
          isShow={isShow}
          alignment={chosen(alignments, look.alignment, 'bottomCenter')}
          color={chosen(colors, look.color, colors[0])}
          corner={look.corner}
          padding={look.padding}
          triangle={look.hidesTriangle ? undefined : triangle}
          offset={{ x: -15, y: 0 }}
          canTouchOutside={look.canTouchOutside}
          autoDismissDuration={look.closesByItself ? 3000 : undefined}
          content={<span className={styles.content}>气泡提示组件</span>}
        >
          点我呀
        </FFloat>
      </div>
      <DemoButton title="改变圆角" onPressed={raise('corner')} />
      <DemoButton title="改变内边距" onPressed={raise('padding')} />
      <DemoButton title="改变颜色" onPressed={raise('color')} />
      <DemoButton title="隐藏/显示小三角" onPressed={toggle('hidesTriangle')} />
      <DemoButton title="改变三角形高" onPressed={raise('triangleHeight')} />
      <DemoButton title="改变三角形宽" onPressed={raise('triangleWidth')} />
      <DemoButton title="开启/关闭气泡自动消失功能" onPressed={toggle('closesByItself')} />
      <DemoButton title="开启/关闭触摸外部区域消失气泡功能" onPressed={toggle('canTouchOutside')} />
      <DemoButton title="改变气泡位置" onPressed={raise('alignment')} />
      <DemoButton title="改变三角形位置" onPressed={raise('triangleAlignment')} />
      <DemoButton title="重置" colorStyle="Red" onPressed={() => setLook(initial)} />
    </GalleryPage>
  )
}
