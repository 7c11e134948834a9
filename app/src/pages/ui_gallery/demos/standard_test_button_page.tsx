/*
 * Shows the standard button in each combination of size, colour, ground and state, with a label
 * beside it. The combinations are worked out once, when the module loads, and the page only lists
 * them.
 */
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import styles from '#app/pages/ui_gallery/demos/standard_test_button_page.module.css'
import { GalleryPage } from '#app/pages/ui_gallery/gallery_page.tsx'

const sizes = [
  { name: '大按钮', look: { height: 44, width: 220, fontSize: 16, fontWeight: 500 } },
  { name: '中按钮', look: { height: 36, width: 112, fontSize: 14, fontWeight: 500 } },
  { name: '中小按钮', look: { height: 30, width: 112, fontSize: 12, fontWeight: 500 } },
  { name: '小按钮', look: { height: 26, width: 96, fontSize: 12, fontWeight: 400 } },
]
const styleNames = { Red: '红色', White: '白色' } as const
const groundNames = { White: '白底', Black: '黑底' } as const
/**
 * The enabled state has an empty name, so its label gets no addition.
 */
const states = [
  { name: '', disable: false },
  { name: '不可用', disable: true },
]

/**
 * Four sizes, two colours, two grounds and two states make 32 rows. The first is '大按钮红色白底:' and
 * the second, disabled, '大按钮红色白底不可用:'. No two labels are equal, so they can serve as keys.
 */
const rows = sizes.flatMap((size) =>
  (['Red', 'White'] as const).flatMap((colorStyle) =>
    (['White', 'Black'] as const).flatMap((contentStyle) =>
      states.map(({ name, disable }) => ({
        label: `${size.name}${styleNames[colorStyle]}${groundNames[contentStyle]}${name}:`,
        look: { ...size.look, colorStyle, contentStyle, disable },
      })),
    ),
  ),
)

export const StandardTestButtonPage = () => (
  <GalleryPage title="UI规范 按钮">
    <ul className={styles.rows}>
      {rows.map(({ label, look }) => (
        <li key={label} data-color-style={look.contentStyle}>
          {label}
          <PMActionButton title="按钮文本" {...look} onPressed={() => showQToast('按钮点击了')} />
        </li>
      ))}
    </ul>
  </GalleryPage>
)
