/*
 * Renders PMActionButton in every pairing of a look with a size, once enabled and once disabled,
 * and then a single PMPressButton. Two tables drive the nested loops, so a new entry in either
 * shows up without a change to the markup. All presses share one handler, which shows a toast.
 */
import { PMActionButton, PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'

/**
 * The height is also the React key of a row, so no two entries may share one. A property left out
 * here, such as fontSize in the last two, is simply not passed to the button.
 */
const sizes = [
  { height: 44, width: 220, fontSize: 16 },
  { height: 36, width: 112, fontSize: 14 },
  { height: 30, width: 112 },
  { height: 26, width: 96, fontWeight: 400 },
]
/**
 * `as const` keeps 'Red' and 'White' as literal types rather than string. contentStyle is used
 * twice: 'Red on Black' gives the button its contentStyle and the surrounding Example its
 * colorStyle.
 */
const looks = [
  { title: 'Red on White', colorStyle: 'Red', contentStyle: 'White' },
  { title: 'Red on Black', colorStyle: 'Red', contentStyle: 'Black' },
  { title: 'White on White', colorStyle: 'White', contentStyle: 'White' },
  { title: 'White on Black', colorStyle: 'White', contentStyle: 'Black' },
] as const

/**
 * The title is taken out of each look before the rest is spread. Left in, it would replace the
 * button's text, because the spread comes after `title`.
 */
export default function Buttons() {
  const onPressed = () => showQToast('按钮点击了')
  return (
    <>
      {looks.map(({ title, ...look }) => (
        <Example key={title} title={title} colorStyle={look.contentStyle}>
          {sizes.map((size) => (
            <div
              key={size.height}
              style={{ display: 'flex', flexWrap: 'wrap', gap: 8, marginBottom: 8 }}
            >
              <PMActionButton title="按钮文本" {...look} {...size} onPressed={onPressed} />
              <PMActionButton title="按钮文本" {...look} {...size} onPressed={onPressed} disable />
            </div>
          ))}
        </Example>
      ))}
      <Example title="PMPressButton">
        <PMPressButton
          height={20}
          width={36}
          borderRadius={10}
          backColor="var(--color-blue)"
          pressedColor="#fff"
          onPressed={onPressed}
        >
          <span style={{ color: '#fff', fontSize: 10 }}>7天</span>
        </PMPressButton>
      </Example>
    </>
  )
}
